/*
 * Draws the demo's pictures as SVG and stores them with two text files. The small helpers each
 * return markup as a string, and a scene is their concatenation in painting order, so a later
 * shape covers an earlier one. demoFiles wraps the wanted drawings in an svg element, puts them
 * into the world's file store and answers the stored names that an item keeps in its files field.
 */
import type { World } from '../../frame/company'

/**
 * The scenes pick from these by a remainder of 6, or directly with an index from 0 to 5, so the
 * list must keep six entries.
 */
const colours = ['#f26b5b', '#f7b53c', '#46b98a', '#4a90e2', '#9b7be0', '#f28fb1']
/**
 * Joins the drawings into one string, so calls can be nested for rows and columns.
 */
const times = (count: number, draw: (i: number) => string) => Array.from({ length: count }, (_, i) => draw(i)).join('')
const box = (x: number, y: number, width: number, height: number, fill: string, round = 2) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}"/>`
const dot = (x: number, y: number, r: number, fill: string) => `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}"/>`
const words = (text: string, y: number, size: number, fill: string) =>
  `<text x="200" y="${y}" font-size="${size}" font-family="sans-serif" font-weight="600" text-anchor="middle" fill="${fill}">${text}</text>`
/**
 * The wall fills the whole 400 by 300 canvas and the floor is laid over it from `at` down. It has
 * to come first in a scene, or it would hide the rest.
 */
const room = (wall: string, floor: string, at = 240) =>
  box(0, 0, 400, 300, wall, 0) + box(0, at, 400, 300 - at, floor, 0)
/**
 * The face is a little smaller than the dark circle behind it and sits 4 lower, which leaves a rim
 * of hair at the top.
 */
const figure = (x: number, y: number, shirt: string) =>
  box(x - 17, y + 14, 34, 56, shirt, 14) + dot(x, y - 2, 14, '#3a2e2a') + dot(x, y + 2, 12, '#f4cfae')
const carton = (x: number, y: number) =>
  box(x, y, 52, 44, '#d2a267') + box(x + 22, y, 8, 44, '#e9c894') + box(x + 5, y + 28, 13, 10, '#fff')

/** Drawings in the place of photos that nobody has taken. */
const scenes = {
  '新品陈列-端架.jpg':
    room('#fdf3e3', '#e2d3bb', 270) +
    box(50, 14, 300, 40, '#e8554d', 6) +
    words('新品上市', 43, 24, '#fff') +
    times(3, (row) => {
      // Eleven books 25.5 apart run from 62 to 338, inside the board that spans 50 to 350. Their
      // lower edge at 120 meets the board's top, and both move down 66 per row.
      const books = times(11, (i) => box(62 + i * 25.5, 72 + row * 66, 21, 48, colours[(i + row * 2) % 6]))
      return books + box(50, 120 + row * 66, 300, 8, '#a9825a')
    }),
  '新品陈列-试写台.jpg':
    room('#e8f3fb', '#b98d5f', 220) +
    times(3, (cup) => {
      const x = 62 + cup * 100
      // The remainder of 30 staggers the tops between 84 and 113. The pens' lower ends reach 194
      // or more, behind the cup that is drawn afterwards from 160 down.
      const pens = times(6, (i) =>
        box(x + 6 + i * 11, 84 + ((i * 13 + cup * 7) % 30), 7, 110, colours[(i + cup) % 6], 3),
      )
      return pens + box(x, 160, 76, 76, '#fff', 8)
    }) +
    box(120, 250, 160, 36, '#fffdf2'),
  '新品陈列-堆头.jpg':
    room('#f1ecfa', '#d8d2e4', 250) +
    times(4, (row) =>
      times(4 - row, (i) => box(72 + row * 33 + i * 66, 212 - row * 50, 60, 46, colours[(i + row) % 6], 4)),
    ) +
    words('第二件半价', 44, 24, '#6b4fc0'),
  '仓库整理后.jpg':
    room('#e9edf1', '#9fb0a5', 262) +
    times(3, (row) => times(5, (i) => carton(52 + i * 61, 44 + row * 76)) + box(36, 88 + row * 76, 328, 9, '#f08a24')) +
    box(32, 20, 10, 250, '#2f66b3') +
    box(358, 20, 10, 250, '#2f66b3'),
  '展位.jpg':
    room('#dfe7ee', '#7d8fa3') +
    box(40, 30, 320, 210, '#fff') +
    box(40, 30, 320, 50, '#1fa9af') +
    words('办公用品 一站配齐', 64, 24, '#fff') +
    times(6, (i) => box(62 + i * 48, 96, 36, 44, colours[i])) +
    figure(130, 160, '#4c5fa8') +
    figure(270, 160, '#b2564a') +
    box(90, 206, 220, 62, '#1fa9af', 6),
  '团建合影.jpg':
    box(0, 0, 400, 300, '#cdeafc', 0) +
    dot(320, 56, 26, '#ffd66b') +
    '<path d="M0 170Q80 60 170 150T400 120V300H0z" fill="#7cc39a"/><path d="M0 220Q200 170 400 220V300H0z" fill="#4fa577"/>' +
    times(7, (i) => figure(80 + i * 40, 186 + (i % 2) * 12, colours[i % 6])),
}
const documents = {
  '报销须知.txt': '一、每月月底前提交当月报销单。\n二、发票抬头须为公司全称。\n三、差旅费须附行程单。\n',
  '盘点差异清单.txt': 'A4复印纸 账面比实盘多2箱\n中性笔 账面比实盘少5盒\n',
}

/** Stores the demo's files of these names, and answers their stored names as a form would send them. */
export const demoFiles = ({ files }: World, ...names: (keyof typeof scenes | keyof typeof documents)[]) =>
  names
    .map((name) => {
      // The position in this merged list becomes the number in the stored name. The six scenes
      // take 0 to 5, so the first text is upload/feed/6.txt, and a scene added later would shift
      // the texts. Storing the same name again replaces the same file.
      const contents: Record<string, string> = { ...scenes, ...documents }
      const isPicture = name in scenes
      const savename = `upload/feed/${Object.keys(contents).indexOf(name)}.${isPicture ? 'svg' : 'txt'}`
      // The width and height are three times the viewBox, so the scenes can keep their small
      // coordinates.
      const body = isPicture
        ? `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 300" width="1200" height="900">${contents[name]}</svg>`
        : contents[name]
      // The display name keeps its .jpg although the body is SVG, so the type has to tell what it
      // is.
      files.set(savename, {
        name,
        type: isPicture ? 'image/svg+xml' : 'text/plain; charset=utf-8',
        body: Buffer.from(body),
      })
      return savename
    })
    .join(',')

/*
 * Builds a menu group from chosen list names, keeping their order.
 */
import type { MenuRow } from '@/components/menus/menu'

/**
 * Each key is also the path: `myat` in folder `/a` opens `/a/myat/myat`. `satisfies` keeps the
 * keys literal, so `myGroup` accepts no others.
 */
const lists = {
  myreceipt: { name: '我的回执', icon: 'iconyuanquandagou' },
  myreply: { name: '我的回复', icon: 'iconhuifu-copy' },
  myat: { name: '@提到我的', icon: 'iconaite' },
  mypraise: { name: '我的赞', icon: 'icontuijian' },
  mycollect: { name: '我的收藏', icon: 'iconyishoucang' },
  myfollow: { name: '我的关注', icon: 'iconguanzhu1' },
} satisfies Record<string, Pick<MenuRow, 'name' | 'icon'>>

/** The group "我的" of a menu, with these lists of a folder. */
export const myGroup = (folder: string, names: (keyof typeof lists)[]) => ({
  name: '我的',
  rows: names.map((name): MenuRow => ({ ...lists[name], page: `${folder}/${name}/${name}` })),
})

import DOMPurify from 'dompurify'
import { webUrl } from '@/util/request'

const tags =
  'a,article,b,blockquote,br,caption,center,code,dd,del,div,dl,dt,em,font,h1,h2,h3,h4,h5,h6,hr,i,img,ins,li,ol,p,pre,q,s,section,small,span,strike,strong,sub,sup,table,tbody,td,tfoot,th,thead,tr,u,ul'
const attributes =
  'align,alt,bgcolor,color,colspan,height,hidden,href,reversed,rowspan,src,start,style,title,type,value,width'

const word = /^[a-z-]+$/
const lines = /^(none|underline|overline|line-through| )+$/
const colour = /^(#?\w+|rgba?\([\d., ]+\))$/
const indent = /^[1-9][\d.]*(px|pt|em|%)$/
/** The styles that stay, because a text's meaning may depend on them. They can't load anything or cover the app. */
const looks: [property: string, values: RegExp][] = [
  ['display', /^none$/],
  ['visibility', /^hidden$/],
  ['text-align', word],
  ['text-indent', indent],
  ['margin-left', indent],
  ['padding-left', indent],
  // WebKit doesn't split "text-decoration"
  ['text-decoration', lines],
  ['text-decoration-line', lines],
  ['font-weight', /^\w+$/],
  ['vertical-align', /^(sub|super)$/],
  ['list-style-type', word],
  ['color', colour],
  ['background-color', colour],
]
function allowedLooks(style: CSSStyleDeclaration) {
  return looks
    .map(([property, values]) => {
      const value = style.getPropertyValue(property)
      if (!values.test(value)) return ''
      // large indents are meant for paper, and would leave no room for the text
      return `${property}:${values === indent ? `min(${value},50%)` : value};`
    })
    .join('')
}

const purifier = DOMPurify(window)
purifier.addHook('uponSanitizeAttribute', (element, attribute) => {
  // on a phone, a path without a host means the app, not the service
  if (attribute.attrName === 'src') attribute.attrValue = attribute.attrValue.replace(/^\/(?!\/)/, `${webUrl}/`)
  if (attribute.attrName !== 'style') return
  const { style } = element.cloneNode() as HTMLElement
  // WebKit would drop a coloured line, but what is struck out in a contract must stay so
  style.cssText = attribute.attrValue.replace(
    /text-decoration\s*:[^;]*/gi,
    (given) => `text-decoration:${given.match(/none|underline|overline|line-through/gi)?.join(' ')}`,
  )
  attribute.attrValue = allowedLooks(style)
})

/** Cleans HTML: text, lists, tables and pictures stay, and everything that could run is removed. */
export const cleanMarkup = (html: string) =>
  purifier.sanitize(html, { ALLOWED_TAGS: tags.split(','), ALLOWED_ATTR: attributes.split(',') })

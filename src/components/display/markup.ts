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
/** The looks on which a text's meaning can hang. None of them loads anything, or could cover the app. */
const looks: [property: string, values: RegExp][] = [
  ['display', /^none$/],
  ['visibility', /^hidden$/],
  ['text-align', word],
  ['text-indent', indent],
  ['margin-left', indent],
  ['padding-left', indent],
  // WebKit doesn't take the first apart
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
      // an indent meant for paper leaves room for the text
      return `${property}:${values === indent ? `min(${value},50%)` : value};`
    })
    .join('')
}

const purifier = DOMPurify(window)
purifier.addHook('uponSanitizeAttribute', (element, attribute) => {
  // on a phone, a path by itself leads to the app and not to the service
  if (attribute.attrName === 'src') attribute.attrValue = attribute.attrValue.replace(/^\/(?!\/)/, `${webUrl}/`)
  if (attribute.attrName !== 'style') return
  const { style } = element.cloneNode() as HTMLElement
  // WebKit would drop a line that has a colour: what is struck out in a contract must not read as if it held
  style.cssText = attribute.attrValue.replace(
    /text-decoration\s*:[^;]*/gi,
    (given) => `text-decoration:${given.match(/none|underline|overline|line-through/gi)?.join(' ')}`,
  )
  attribute.attrValue = allowedLooks(style)
})

/** Markup as it may be drawn: text, lists, tables and pictures, nothing that runs. */
export const cleanMarkup = (html: string) =>
  purifier.sanitize(html, { ALLOWED_TAGS: tags.split(','), ALLOWED_ATTR: attributes.split(',') })

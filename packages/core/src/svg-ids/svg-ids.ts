/** An id where it is one, and not a colour or a word: `id="x"`, `href="#x"`, `url(#x)`. */
const IDS = /(id="|href=["']#|url\((?:"|'|&quot;)?#)([^"')&]+)/g;
/** `#x {` in a style. */
const STYLED = /(#)([\w-]+)(?=[^;}"<]*\{)/g;
/** `aria-labelledby="x y"`, `begin="x.end; y.end"`; `aria-label` and its like are words. */
const ID_LISTS = /(\s(?:aria-(?:labelledby|describedby|details|controls|owns|flowto)|begin|end)=")([^"]+)/g;

/** Gives the definitions of an SVG drawing ids of their own, so that several copies can stand in one page. */
export function uniquifySvgIds(markup: string): string {
  const definitions = markup.startsWith('<svg') && markup.match(/<defs.*<\/defs/s)?.[0];
  if (!definitions) return markup;
  const suffix = () => String(Math.floor(Math.random() * 1e6)).padStart(6, '0');
  const renamed = new Map(Array.from(definitions.matchAll(/id="([^"]+)"/g), ([, id]) => [id, `${id}-${suffix()}`]));
  const rename = (_: string, before: string, id: string) => before + (renamed.get(id) ?? id);
  const renameAll = (_: string, before: string, list: string) => before + list.replace(/(^|[\s;])([^\s;.]+)/g, rename);
  return markup.replace(IDS, rename).replace(STYLED, rename).replace(ID_LISTS, renameAll);
}

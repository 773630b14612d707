/** An id where it is one, and not a colour or a word: `id="x"`, `href="#x"`, `url(#x)`, and `#x {` in a style. */
const IDS = /(?<=id="|href=["']#|url\((?:"|'|&quot;)?#)[^"')&]+|(?<=#)[\w-]+(?=[^;}"<]*\{)/g;
/** `aria-labelledby="x y"`, `begin="x.end; y.end"` */
const ID_LISTS = /(?<=\s(?:aria-[a-z]+|begin|end)=")[^"]+/g;

/** Gives the definitions of an SVG drawing ids of their own, so that several copies can stand in one page. */
export function uniquifySvgIds(markup: string): string {
  const definitions = markup.startsWith('<svg') && markup.match(/<defs.*<\/defs/s)?.[0];
  if (!definitions) return markup;
  const suffix = () => String(Math.floor(Math.random() * 1e6)).padStart(6, '0');
  const renamed = new Map(Array.from(definitions.matchAll(/id="([^"]+)"/g), ([, id]) => [id, `${id}-${suffix()}`]));
  const rename = (id: string) => renamed.get(id) ?? id;
  return markup.replace(IDS, rename).replace(ID_LISTS, (list) => list.replace(/(?<![^\s;])[^\s;.]+/g, rename));
}

/** Finds ids in attributes, such as `id="x"`, `href="#x"` and `url(#x)`, but not colours. */
const IDS = /(id="|href=["']#|url\((?:"|'|&quot;)?#)([^"')&]+)/g;
/** Finds ids in CSS selectors, such as `#x {`. */
const STYLED = /(#)([\w-]+)(?=[^;}"<]*\{)/g;
/**
 * Finds attributes that contain a list of ids, such as `aria-labelledby="x y"` or `begin="x.end;
 * y.end"`. Others, such as `aria-label`, contain text.
 */
const ID_LISTS =
  /(\s(?:aria-(?:labelledby|describedby|details|controls|owns|flowto)|begin|end)=")([^"]+)/g;

/** Makes the ids in the `<defs>` of an SVG unique, so that a page can contain several copies. */
export function uniquifySvgIds(markup: string): string {
  const definitions = markup.startsWith('<svg') && markup.match(/<defs.*<\/defs/s)?.[0];
  if (!definitions) return markup;
  const suffix = () => String(Math.floor(Math.random() * 1e6)).padStart(6, '0');
  const renamed = new Map(
    Array.from(definitions.matchAll(/id="([^"]+)"/g), ([, id]) => [id, `${id}-${suffix()}`]),
  );
  const rename = (_: string, before: string, id: string) => before + (renamed.get(id) ?? id);
  const renameAll = (_: string, before: string, list: string) =>
    before + list.replace(/(^|[\s;])([^\s;.]+)/g, rename);
  return markup.replace(IDS, rename).replace(STYLED, rename).replace(ID_LISTS, renameAll);
}

const GLYPHS = 'svg:is([zrt-glyph], [zrt-icon]) use';
/** The ids that were already requested. */
const requestedIds = new Set<string>();
let sprite: SVGSVGElement | undefined;
const importDrawings = () => import('./drawings');
let drawings: ReturnType<typeof importDrawings> | undefined;

/**
 * Draws the icons that the page refers to, as in `<svg zrt-glyph><use
 * href="#zarnet-g-glyph-cross-close"/></svg>`. The drawings are loaded with the first visible icon.
 * Only the icons that are used are added to the page.
 */
export function drawPageGlyphs(): void {
  const draw = (root: ParentNode) => {
    for (const use of root.querySelectorAll(GLYPHS)) addToSprite(use);
  };
  new MutationObserver((changes) => {
    for (const { type, target, addedNodes } of changes) {
      if (type === 'attributes') {
        if ((target as Element).matches(GLYPHS)) addToSprite(target as Element);
        continue;
      }
      for (const node of addedNodes) {
        if (!(node instanceof Element)) continue;
        draw(node);
        if (node.matches(GLYPHS)) addToSprite(node);
      }
    }
  }).observe(document, { subtree: true, childList: true, attributeFilter: ['href'] });
  draw(document);
}

async function addToSprite(use: Element) {
  const id = use.getAttribute('href')?.replace(/^#/, '');
  if (!id || requestedIds.has(id) || document.getElementById(id)) return;
  requestedIds.add(id);
  drawings ??= fetchDrawings();
  const { drawingOf } = await drawings;
  const drawing = new DOMParser().parseFromString(drawingOf(id), 'image/svg+xml').documentElement;
  const symbol = document.createElementNS('http://www.w3.org/2000/svg', 'symbol');
  for (const name of ['viewBox', 'fill', 'stroke', 'stroke-linecap', 'stroke-linejoin']) {
    symbol.setAttribute(name, drawing.getAttribute(name) ?? '');
  }
  symbol.id = id;
  symbol.setAttribute('stroke-width', '1.75');
  symbol.append(...[...drawing.childNodes].map((node) => document.importNode(node, true)));
  spriteOfPage().append(symbol);
}

/**
 * Loads the drawings, and retries with longer and longer pauses. The page also works without icons.
 */
async function fetchDrawings(pause = 1000): ReturnType<typeof importDrawings> {
  try {
    return await importDrawings();
  } catch (error) {
    console.warn(error);
    await new Promise((resolve) => setTimeout(resolve, pause));
    return fetchDrawings(Math.min(pause * 2, 60_000));
  }
}

/**
 * Returns the hidden SVG that contains the icons. It is outside of the body, because views control
 * the body's content.
 */
function spriteOfPage() {
  if (!sprite) {
    sprite = document.createElementNS('http://www.w3.org/2000/svg', 'svg');
    sprite.setAttribute('aria-hidden', 'true');
    sprite.style.cssText = 'position:absolute;width:0;height:0';
    document.documentElement.append(sprite);
  }
  return sprite;
}

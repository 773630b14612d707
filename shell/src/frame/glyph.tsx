/** A glyph of the page's sprite: by its own name, or the one of an application. */
export function Glyph({ name, app }: { name?: string; app?: string }) {
  return (
    <svg zrt-glyph="" aria-hidden="true">
      <use href={name ? `#zarnet-g-glyph-${name}` : `#quon-g-app-glyph-${app}`} />
    </svg>
  );
}

/** Shows an icon of the sprite, by its name or for an application. */
export function Glyph({ name, app }: { name?: string; app?: string }) {
  return (
    <svg zrt-glyph="" aria-hidden="true">
      <use href={name ? `#zarnet-g-glyph-${name}` : `#quon-g-app-glyph-${app}`} />
    </svg>
  );
}

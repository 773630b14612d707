import './icon.css';
import { observable } from 'mobx';
import { observer } from 'mobx-react-lite';
import { type KitProps, outerProps } from './kit-props';

const sets = observable.map<string, string>();

/**
 * Adds a set of icons from an SVG sprite, in which each icon is a `<symbol>`. The icon "download"
 * of the set "docs" is then called "docs:download".
 */
export function registerIconSet(name: string, spriteAddress: string): void {
  sets.set(name, spriteAddress);
}

/** Icon names whose glyph has a different name. */
const glyphs = new Map([
  ['accordion-arrow-down', 'arrow-line-down'],
  ['add_circle_outline', 'cross-plus'],
  ['button-add-white', 'cross-plus'],
  ['button-filter', 'filter-slider'],
  ['check', 'control-checkmark'],
  ['chevron-left', 'arrow-line-left'],
  ['chevron-right', 'arrow-line-right'],
  ['close', 'cross-close'],
  ['first_page', 'arrow-double-left'],
  ['last_page', 'arrow-double-right'],
  ['linkout', 'link-out'],
  ['remove_circle_outline', 'cross-minus'],
  ['sortArrow_down', 'arrow-solid-down'],
  ['sortArrow_up', 'arrow-solid-up'],
  ['tileEdit', 'dots-three'],
]);
/** Larger icons, which are shown above a text. */
const pictures = new Map([
  ['ico_document_list', 'quon-i-document-note-01'],
  ['ico_document_list_pen', 'quon-i-document-doclistpen-01'],
  ['no-search-results', 'quon-i-action-listmagnifier-01'],
  ['search_people', 'quon-i-people-people-01'],
]);

export interface QelIconProps extends Omit<KitProps, 'children'> {
  /** An icon of a set, such as "docmanagement:download", or a glyph, such as "cross-plus". */
  name: string | undefined;
}

/**
 * An icon. Screen readers skip it, because the text beside it says the same. An unknown glyph is
 * drawn as a circle.
 */
export const QelIcon = observer(function QelIcon({ name, ...outer }: QelIconProps) {
  // "docs:download" is the icon "download" of the set "docs".
  const [icon = '', set = ''] = (name ?? '').split(':').reverse();
  const sprite = sets.get(set);
  return (
    <svg {...outerProps('qel-icon', outer)} zrt-glyph={sprite ? undefined : ''} aria-hidden="true">
      <use href={sprite ? `${sprite}#${icon}` : `#${librarySymbol(icon)}`} />
    </svg>
  );
});

/** Returns the id of an icon in the sprites of the component library. */
function librarySymbol(icon: string): string {
  if (/^(zarnet|quon)-/.test(icon)) return icon;
  return pictures.get(icon) ?? `zarnet-g-glyph-${glyphs.get(icon) ?? glyphName(icon)}`;
}

/** Returns the name of the glyph. "gly_cross_plus" is the older spelling of "cross-plus". */
const glyphName = (icon: string) =>
  icon.startsWith('gly_') ? icon.slice(4).replaceAll('_', '-') : icon;

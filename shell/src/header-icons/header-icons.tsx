import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { useText } from '@vandrel/framework/locale';
import { findScreen, useManifestUpdates } from '@vandrel/framework/manifests';
import { htmlregistry } from '@vandrel/framework/page';
import { uniqBy } from 'es-toolkit';
import { createElement } from 'react';
import type { GlobalFrameController } from '../frame/global-frame-controller';
import { SlideoutPanelIcon } from './slideout-panel-icon';

/**
 * An icon in the header of this installation. It opens a list panel, or it is a component that
 * renders itself.
 */
interface HeaderIcon {
  id: string;
  panelId?: string;
  icon?: string;
  /** The key of a text, or the text itself. */
  name?: string;
}

/** Returns the header icons. If several have the same id, only the first is used. */
const headerIcons = (): HeaderIcon[] =>
  uniqBy(Object.values(htmlregistry.headerIcons) as HeaderIcon[], ({ id }) => id);

const hasScreen = ({ id, panelId }: HeaderIcon) =>
  findScreen(panelId ? 'listPanels' : 'components', panelId ?? id) !== undefined;

/**
 * The icons in the header. Other pages measure this element to place their content below the
 * header.
 */
export function QelHeaderIcons({ globalFrame }: { globalFrame: GlobalFrameController }) {
  const text = useText();
  useManifestUpdates();
  const icons = headerIcons()
    .filter(hasScreen)
    .map(({ id, panelId, icon, name = id }) =>
      panelId ? (
        <SlideoutPanelIcon key={id} panelId={panelId} icon={icon} name={text(name)} />
      ) : (
        <QelZrtLazyload key={id} component={id} loadArguments={[globalFrame]} />
      ),
    );
  return createElement('qel-header-icons', undefined, icons);
}

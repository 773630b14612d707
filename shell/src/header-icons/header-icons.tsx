import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { useText } from '@vandrel/framework/locale';
import { findScreen, useManifestUpdates } from '@vandrel/framework/manifests';
import { htmlregistry } from '@vandrel/framework/page';
import { uniqBy } from 'es-toolkit';
import { createElement } from 'react';
import type { GlobalFrameController } from '../frame/global-frame-controller';
import { SlideoutPanelIcon } from './slideout-panel-icon';

/** What this deployment wants in the header: the button of a list panel, or a component piece that draws itself. */
interface HeaderIcon {
  id: string;
  panelId?: string;
  icon?: string;
  /** A translation key or a ready text. */
  name?: string;
}

/** Of several entries with one id the first counts. */
const headerIcons = (): HeaderIcon[] => uniqBy(Object.values(htmlregistry.headerIcons) as HeaderIcon[], ({ id }) => id);

const isThere = ({ id, panelId }: HeaderIcon) => findScreen(panelId ? 'listPanels' : 'components', panelId ?? id) !== undefined;

/** Other screens measure this element to stand below the header. */
export function QelHeaderIcons({ globalFrame }: { globalFrame: GlobalFrameController }) {
  const text = useText();
  useManifestUpdates();
  const icons = headerIcons()
    .filter(isThere)
    .map(({ id, panelId, icon, name = id }) =>
      panelId ? (
        <SlideoutPanelIcon key={id} panelId={panelId} icon={icon} name={text(name)} />
      ) : (
        <QelZrtLazyload key={id} component={id} loadArguments={[globalFrame]} />
      ),
    );
  return createElement('qel-header-icons', undefined, icons);
}

import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtMenu } from '@vandrel/zarnet/react/menu';
import { ZrtMenuitem } from '@vandrel/zarnet/react/menuitem';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { observable } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { DrawerManager, useDrawer } from '../drawers/drawers';
import { inject } from '../injector/injector';
import { findScreen, readTexts } from '../manifests/manifests';
import { Phrase } from '../messages/phrase';
import { type Remover, remover } from '../remover/remover';
import { useOwnText } from '../texts/texts';
import { Tracker } from '../tracking/tracking';
import { QelIcon } from './icon';
import { type KitProps, outerProps } from './kit-props';
import { PERSON_OVERVIEW_DRAWER } from './person-breadcrumb';

/** A drawer about a person, which another application adds to the menu. */
export interface QuickSwitchItem {
  id: string;
  /**
   * A text key. The text has to belong to the application that contains the overview of a person.
   */
  text: string;
  drawerId: string;
  /**
   * Returns whether the user may open the drawer. It gets the access record for the person's
   * screens.
   */
  isAllowed?(componentAccess: any): boolean;
}

const items = observable.array<QuickSwitchItem>([], { deep: false });

/**
 * Adds items to the menu in the header of every drawer about a person. They appear in the given
 * order.
 */
export function addQuickSwitchItems(...added: QuickSwitchItem[]): Remover {
  items.push(...added);
  return remover(() => items.replace(items.filter((item) => !added.includes(item))));
}

export interface QelQuickSwitchProps extends Omit<KitProps, 'children'> {
  selectedItemId: string;
  componentAccess: any;
  ssoCaid: string;
  clientId: string;
  workerId: string;
  weid: string;
  ssoGuid?: string;
}

/** A menu that replaces one of a person's drawers with another drawer of the same person. */
export const QelQuickSwitch = observer(function QelQuickSwitch(props: QelQuickSwitchProps) {
  const { selectedItemId, componentAccess, ssoCaid, clientId, workerId, weid, ssoGuid, ...outer } =
    props;
  const target = useDrawer()?.target ?? 'appDrawer';
  const own = useOwnText();
  const [isRead, setIsRead] = useState(false);
  useEffect(
    () =>
      void readTexts('drawers', [PERSON_OVERVIEW_DRAWER]).then(
        () => setIsRead(true),
        Tracker.errors.log,
      ),
    [],
  );
  const selected = items.find(({ id }) => id === selectedItemId);
  const canOpen = (item: QuickSwitchItem) =>
    findScreen('drawers', item.drawerId) !== undefined &&
    (!item.isAllowed || item.isAllowed(componentAccess));
  const others = items.filter((item) => item !== selected && canOpen(item));
  if (!isRead) return null;
  const label = selected ? <Phrase text={selected.text} /> : own('qel.core.quickSwitch');
  if (others.length === 0)
    return selected && <span {...outerProps('qel-quick-switch', outer)}>{label}</span>;
  const open = (drawerId: string) => {
    const person = { ssoCaid, clientId, workerId, weid, ssoGuid };
    void inject(DrawerManager).popPushDrawer(drawerId, target, { incomingDrawerContext: person });
  };
  return (
    <div {...outerProps('qel-quick-switch', outer)}>
      {/* The drawer has no other heading, so the text of the button names it. */}
      {selected && <h2 className="sr-only">{label}</h2>}
      <ZrtPopup activation="menu">
        <ZrtButton slot="trigger" data-variant="inline">
          {label}
          <QelIcon name="arrow-line-down" />
        </ZrtButton>
        <ZrtMenu>
          {others.map(({ id, text, drawerId }) => (
            <ZrtMenuitem key={id} data-close onClick={() => open(drawerId)}>
              <Phrase text={text} />
            </ZrtMenuitem>
          ))}
        </ZrtMenu>
      </ZrtPopup>
    </div>
  );
});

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

/** One of a person's drawers, as the application that has it offers it. */
export interface QuickSwitchItem {
  id: string;
  /** Of the application that has the person's record. */
  text: string;
  drawerId: string;
  /** Judges the access record of the person's screens. */
  isAllowed?(componentAccess: any): boolean;
}

const items = observable.array<QuickSwitchItem>([], { deep: false });

/** Adds to what can be switched to, in this order, wherever a person's drawer is open. */
export function addQuickSwitchItems(...added: QuickSwitchItem[]): Remover {
  items.push(...added);
  return remover(() => items.replace(items.filter((item) => !added.includes(item))));
}

export interface QelQuickSwitchProps extends Omit<KitProps, 'children'> {
  /** The item whose drawer this is. */
  selectedItemId: string;
  componentAccess: any;
  ssoCaid: string;
  clientId: string;
  workerId: string;
  weid: string;
  ssoGuid?: string;
}

/** From one of a person's drawers to another of the same person, in its place. */
export const QelQuickSwitch = observer(function QelQuickSwitch(props: QelQuickSwitchProps) {
  const { selectedItemId, componentAccess, ssoCaid, clientId, workerId, weid, ssoGuid, ...outer } = props;
  const target = useDrawer()?.target ?? 'appDrawer';
  const own = useOwnText();
  const [isRead, setIsRead] = useState(false);
  useEffect(() => void readTexts('drawers', [PERSON_OVERVIEW_DRAWER]).then(() => setIsRead(true), Tracker.errors.log), []);
  const selected = items.find(({ id }) => id === selectedItemId);
  const others = items.filter(
    (item) => item !== selected && findScreen('drawers', item.drawerId) && (!item.isAllowed || item.isAllowed(componentAccess)),
  );
  if (!isRead) return null;
  const label = selected ? <Phrase text={selected.text} /> : own('qel.core.quickSwitch');
  if (others.length === 0) return selected && <span {...outerProps('qel-quick-switch', outer)}>{label}</span>;
  const open = (drawerId: string) => {
    const person = { ssoCaid, clientId, workerId, weid, ssoGuid };
    void inject(DrawerManager).popPushDrawer(drawerId, target, { incomingDrawerContext: person });
  };
  return (
    <div {...outerProps('qel-quick-switch', outer)}>
      {/* The drawer is called what its button says. */}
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

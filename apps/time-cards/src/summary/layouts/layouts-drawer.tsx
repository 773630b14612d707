import './layouts.css';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelReusableError } from '@vandrel/framework/kit/reusable-error';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelRows } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { agreedToDelete } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import { observer } from 'mobx-react-lite';
import type { SummaryRights } from '../statuses';
import type { LayoutTask } from './layout-draft';
import { type Layouts, layoutsMessageArea } from './layouts';
import { standardLayoutId } from './pay-categories';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.cards.layout';
const autoId = 'vandrel.app.time.timecardsummary.managelayouts';

export interface LayoutListDrawerContext {
  layouts: Layouts;
  rights: SummaryRights;
}

class LayoutsDrawer {
  private readonly drawer = new DrawerBase<LayoutListDrawerContext>();
  readonly removing = new Action((id: number, name: string) => this.remove(id, name), layoutsMessageArea);

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: () => void this.layouts?.ownLayouts.again() });
  }
  get layouts(): Layouts | undefined {
    return this.drawer.context?.layouts;
  }
  open(task: LayoutTask) {
    void this.drawer.open('vandrel.app.time.admin.drawers.AdminTimeCardDrawers.AddLayoutDrawer', { ...this.drawer.context!, task });
  }
  private async remove(id: number, name: string) {
    if (await agreedToDelete({ header: `${own}.deleteHeader`, text: `${own}.deleteText`, args: name })) await this.layouts!.remove(id);
  }
}

export const CreateAndManageLayoutsDrawer = observer(function CreateAndManageLayoutsDrawer() {
  const text = useText<Key>();
  const drawer = useController(() => new LayoutsDrawer());
  const { layouts } = drawer;
  const add = <QelButton kind="primary" text={`${own}.new`} autoId={`${autoId}.add`} onClick={() => drawer.open({ action: 'ADD' })} />;
  return (
    <DrawerFrame title={`${own}.manage`} subtitle={`${own}.manageText`} actions={add}>
      {layouts && (
        <QelReusableError id={layoutsMessageArea}>
          <QelLoad load={layouts.ownLayouts}>
            {() => (
              <QelRows className="time-layouts">
                {layouts.allLayouts.map(({ id, name = text(`${own}.standard`) }) => (
                  <li key={id} data-vndlautoid={`${autoId}.${id}`}>
                    <span>
                      <strong>{name}</strong>
                      {id === layouts.currentId && <small>{text(`${own}.inForce`)}</small>}
                    </span>
                    {id === layouts.defaultId && <ZrtTag data-variant="teal">{text(`${own}.first`)}</ZrtTag>}
                    <QelButton
                      kind="tertiary"
                      size="small"
                      text={(id === standardLayoutId ? `${own}.view` : `${own}.change`) satisfies Key}
                      autoId={`${autoId}.${id}.edit`}
                      onClick={() => drawer.open({ action: 'EDIT', id, name })}
                    />
                    <QelRowMenu label={text(`${own}.more`, name)} options={() => optionsFor(id, name)} />
                  </li>
                ))}
              </QelRows>
            )}
          </QelLoad>
        </QelReusableError>
      )}
    </DrawerFrame>
  );

  function optionsFor(id: number, name: string) {
    const option = (key: Key, action: string, onClick: () => unknown) => ({ text: key, autoId: `${autoId}.${id}.${action}`, onClick });
    return [
      ...(id === layouts!.currentId ? [] : [option(`${own}.show`, 'show', () => layouts!.choose(id))]),
      ...(id === layouts!.defaultId ? [] : [option(`${own}.makeFirst`, 'setDefault', () => layouts!.makingDefault.run(id))]),
      option(`${own}.copy`, 'copy', () => drawer.open({ action: 'COPY', id, name })),
      ...(id === standardLayoutId ? [] : [option(`${own}.delete`, 'delete', () => drawer.removing.run(id, name))]),
    ];
  }
});

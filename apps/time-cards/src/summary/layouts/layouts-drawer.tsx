import './layouts.css';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelReusableError } from '@vandrel/framework/kit/reusable-error';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelCardList } from '@vandrel/framework/kit/rows';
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

const textPrefix = 'vandrel.app.time.cards.layout';
const autoId = 'vandrel.app.time.timecardsummary.managelayouts';

export interface LayoutListDrawerContext {
  layouts: Layouts;
  rights: SummaryRights;
}

class LayoutsDrawer {
  private readonly drawer = new DrawerBase<LayoutListDrawerContext>();
  readonly removing = new Action(
    (id: number, name: string) => this.remove(id, name),
    layoutsMessageArea,
  );

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: () => void this.layouts?.ownLayouts.reload() });
  }
  get layouts(): Layouts | undefined {
    return this.drawer.context?.layouts;
  }
  open(task: LayoutTask) {
    void this.drawer.open('vandrel.app.time.admin.drawers.AdminTimeCardDrawers.AddLayoutDrawer', {
      ...this.drawer.context!,
      task,
    });
  }
  private async remove(id: number, name: string) {
    const isConfirmed = await agreedToDelete({
      header: `${textPrefix}.deleteHeader`,
      text: `${textPrefix}.deleteText`,
      args: name,
    });
    if (isConfirmed) await this.layouts!.remove(id);
  }
}

export const CreateAndManageLayoutsDrawer = observer(function CreateAndManageLayoutsDrawer() {
  const text = useText<Key>();
  const drawer = useController(() => new LayoutsDrawer());
  const { layouts } = drawer;
  const add = (
    <QelButton
      kind="primary"
      text={`${textPrefix}.new`}
      autoId={`${autoId}.add`}
      onClick={() => drawer.open({ action: 'ADD' })}
    />
  );
  return (
    <DrawerFrame title={`${textPrefix}.manage`} subtitle={`${textPrefix}.manageText`} actions={add}>
      {layouts && (
        <QelReusableError id={layoutsMessageArea}>
          <QelLoad load={layouts.ownLayouts}>
            {() => (
              <QelCardList className="time-layouts">
                {layouts.allLayouts.map(({ id, name = text(`${textPrefix}.standard`) }) => (
                  <li key={id} data-vndlautoid={`${autoId}.${id}`}>
                    <span>
                      <strong>{name}</strong>
                      {id === layouts.currentId && <small>{text(`${textPrefix}.inForce`)}</small>}
                    </span>
                    {id === layouts.defaultId && (
                      <ZrtTag data-variant="teal">{text(`${textPrefix}.first`)}</ZrtTag>
                    )}
                    <QelButton
                      kind="tertiary"
                      size="small"
                      text={
                        (id === standardLayoutId
                          ? `${textPrefix}.view`
                          : `${textPrefix}.change`) satisfies Key
                      }
                      autoId={`${autoId}.${id}.edit`}
                      onClick={() => drawer.open({ action: 'EDIT', id, name })}
                    />
                    <QelRowMenu
                      label={text(`${textPrefix}.more`, name)}
                      options={() => optionsFor(id, name)}
                    />
                  </li>
                ))}
              </QelCardList>
            )}
          </QelLoad>
        </QelReusableError>
      )}
    </DrawerFrame>
  );

  function optionsFor(id: number, name: string) {
    const option = (key: Key, action: string, onClick: () => unknown) => ({
      text: key,
      autoId: `${autoId}.${id}.${action}`,
      onClick,
    });
    return [
      ...(id === layouts!.currentId
        ? []
        : [option(`${textPrefix}.show`, 'show', () => layouts!.choose(id))]),
      ...(id === layouts!.defaultId
        ? []
        : [option(`${textPrefix}.makeFirst`, 'setDefault', () => layouts!.makingDefault.run(id))]),
      option(`${textPrefix}.copy`, 'copy', () => drawer.open({ action: 'COPY', id, name })),
      ...(id === standardLayoutId
        ? []
        : [option(`${textPrefix}.delete`, 'delete', () => drawer.removing.run(id, name))]),
    ];
  }
});

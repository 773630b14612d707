import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { triggerOf } from '@vandrel/time/analytics';
import { observer } from 'mobx-react-lite';
import { type FigureVisibility, visibleFiguresOf } from './figures';
import { hubAnalytics } from './hub-analytics';
import { longFigureNamesText } from './summary-analytics';
import type { Key } from './texts/en';
import type { HubFigure } from './time-summary';

export interface CustomizeBreakdownDrawerContext {
  choice: FigureVisibility;
  offered: readonly HubFigure[];
}

const reportOf = (choice: FigureVisibility, offered: readonly HubFigure[]) => {
  const typesEnabled = visibleFiguresOf(offered, choice).length;
  return {
    typesEnabled,
    typesDisabled: offered.length - typesEnabled,
    dataTypesSelected: longFigureNamesText(choice),
  };
};

/** Returns the choice to the drawer below, which saves it. */
function customizeBreakdown() {
  const edit = new EditDrawer<FigureVisibility, CustomizeBreakdownDrawerContext>({
    open: ({ choice }) => choice,
    save: (choice, { offered }) => {
      hubAnalytics.saveTypes(reportOf(choice, offered));
      return { choice };
    },
    returnsResult: true,
    skipsLeaveQuestion: true,
    onLeave: ({ cause }, { offered }) => {
      if (cause === 'saved' || !edit.value) return;
      hubAnalytics.cancelTypes({
        ...reportOf(edit.value, offered),
        drawerCloseTrigger: cause === 'cancel' ? 'Button' : 'Unknown',
        text: triggerOf(cause),
      });
    },
  });
  return edit;
}

export const CustomizeBreakdownDrawer = observer(function CustomizeBreakdownDrawer() {
  const text = useText<Key>();
  const edit = useController(customizeBreakdown);
  const { offered = [] } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title="vandrel.app.time.admin.hub.breakdown.title"
      save="vandrel.app.time.admin.hub.summary.apply"
      canSave={edit.value && visibleFiguresOf(offered, edit.value).length > 0}
    >
      {() => (
        <fieldset className="time-hub-choice">
          <legend>{text('vandrel.app.time.admin.hub.graph.types')}</legend>
          {offered.map(({ name, text: label }) => (
            <QelCheck key={name} {...edit.field(name)} label={label} />
          ))}
        </fieldset>
      )}
    </EditDrawerFrame>
  );
});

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
  offeredFigures: readonly HubFigure[];
}

const reportOf = (choice: FigureVisibility, offeredFigures: readonly HubFigure[]) => {
  const typesEnabled = visibleFiguresOf(offeredFigures, choice).length;
  return {
    typesEnabled,
    typesDisabled: offeredFigures.length - typesEnabled,
    dataTypesSelected: longFigureNamesText(choice),
  };
};

/** Returns the choice to the drawer below, which saves it. */
function customizeBreakdown() {
  const edit = new EditDrawer<FigureVisibility, CustomizeBreakdownDrawerContext>({
    open: ({ choice }) => choice,
    save: (choice, { offeredFigures }) => {
      hubAnalytics.saveTypes(reportOf(choice, offeredFigures));
      return { choice };
    },
    returnsResult: true,
    skipsLeaveQuestion: true,
    onLeave: ({ cause }, { offeredFigures }) => {
      if (cause === 'saved' || !edit.value) return;
      hubAnalytics.cancelTypes({
        ...reportOf(edit.value, offeredFigures),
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
  const { offeredFigures = [] } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title="vandrel.app.time.admin.hub.breakdown.title"
      save="vandrel.app.time.admin.hub.summary.apply"
      canSave={edit.value && visibleFiguresOf(offeredFigures, edit.value).length > 0}
    >
      {() => (
        <fieldset className="time-hub-choice">
          <legend>{text('vandrel.app.time.admin.hub.graph.types')}</legend>
          {offeredFigures.map(({ name, text: label }) => (
            <QelCheck key={name} {...edit.field(name)} label={label} />
          ))}
        </fieldset>
      )}
    </EditDrawerFrame>
  );
});

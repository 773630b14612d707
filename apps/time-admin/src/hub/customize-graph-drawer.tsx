import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { translator, useText } from '@vandrel/framework/locale';
import { triggerOf } from '@vandrel/time/analytics';
import { sendNotice } from '@vandrel/time/notices';
import { pick } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { savePreference } from '../save-preference';
import { type ComparedHours, periodDatesSuffix } from './comparing-hours';
import {
  type FigureVisibility,
  type HourFigureName,
  hourFigures,
  preferenceFor,
  visibleFiguresOf,
} from './figures';
import { hourNamesText, periodTexts } from './graph-analytics';
import { hubAnalytics } from './hub-analytics';
import { type PeriodName, periodNames } from './periods';
import type { Key } from './texts/en';

const textOf = translator();

export interface CustomizeGraphDrawerContext extends Omit<ComparedHours, 'totals'> {
  /** Called with the chosen periods, which the tile stores. */
  onSave(selected: PeriodName, compared: PeriodName): void;
}
type Graph = Pick<ComparedHours, 'selected' | 'compared'> & FigureVisibility<HourFigureName>;

const maxVisibleFigures = 5;
const hourFigureNames = hourFigures.map(({ name }) => name);
const graphOf = ({ selected, compared, choice }: CustomizeGraphDrawerContext): Graph => ({
  selected,
  compared,
  ...pick(choice, hourFigureNames),
});

function reportOf(graph: Graph) {
  const selectedPeriodText = textOf(periodTexts[graph.selected]);
  const comparedPeriodText = textOf(periodTexts[graph.compared]);
  const visible = visibleFiguresOf(hourFigures, graph).length;
  const hidden = hourFigures.length - visible;
  return {
    periodComparison: `${selectedPeriodText} vs ${comparedPeriodText}`,
    switchesEnabledDisabledCount: `${visible} Type(s) Enabled, ${hidden} Type(s) Disabled`,
  };
}
const leaveQuestion = () => textOf('qel.core.unsaved.text');

class CustomizeGraph {
  readonly edit = new EditDrawer<Graph, CustomizeGraphDrawerContext>({
    open: graphOf,
    save: (graph, context) => this.save(graph, context),
    toast: 'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeGraphDrawer.save.toast',
    onLeaveQuestion: ({ cause }) => hubAnalytics.askedAboutGraph(leaveQuestion(), triggerOf(cause)),
    onLeaveAnswer: (stays) => hubAnalytics.answeredAboutGraph(leaveQuestion(), stays),
    onLeave: ({ cause }) => {
      const graph = this.edit.value;
      if (cause === 'cancel' && graph)
        hubAnalytics.cancelGraph({ ...reportOf(graph), togglesEnabledList: hourNamesText(graph) });
    },
  });
  readonly connect = this.edit.connect;

  get visibleCount(): number {
    const graph = this.edit.value;
    return graph ? visibleFiguresOf(hourFigures, graph).length : 0;
  }
  get canSave(): boolean {
    return this.visibleCount > 0 && this.edit.isDirty();
  }

  choosePeriod(which: 'selected' | 'compared', name: PeriodName) {
    const { value, field } = this.edit;
    hubAnalytics.changeDates({
      label: textOf(`vandrel.app.time.admin.hub.graph.${which}`),
      newSelection: textOf(periodTexts[name]),
      originalSelection: textOf(periodTexts[value![which]]),
    });
    field(which).onChange(name);
  }

  private async save(graph: Graph, { account, onSave }: CustomizeGraphDrawerContext) {
    hubAnalytics.saveGraph({
      ...reportOf(graph),
      togglesEnabledList: `${hourNamesText(graph)} Enabled`,
    });
    await savePreference(account, preferenceFor(pick(graph, hourFigureNames), 'Graph'));
    onSave(graph.selected, graph.compared);
    sendNotice('REFRESH_ADMIN_HUB', undefined);
  }
}

export const CustomizeGraphDrawer = observer(function CustomizeGraphDrawer() {
  const text = useText<Key>();
  const customize = useController(() => new CustomizeGraph());
  const { edit, visibleCount, canSave } = customize;
  return (
    <EditDrawerFrame edit={edit} title="vandrel.app.time.admin.hub.graph.title" canSave={canSave}>
      {(graph) => (
        <>
          <PeriodField customize={customize} which="selected" />
          <PeriodField customize={customize} which="compared" />
          <fieldset className="time-hub-choice">
            <legend>{text('vandrel.app.time.admin.hub.graph.types')}</legend>
            <p>{text('vandrel.app.time.admin.hub.graph.typesHint')}</p>
            {hourFigures.map(({ name, text: label }) => (
              <QelCheck
                key={name}
                {...edit.field(name)}
                label={label}
                disabled={visibleCount >= maxVisibleFigures && !graph[name]}
              />
            ))}
          </fieldset>
        </>
      )}
    </EditDrawerFrame>
  );
});

const PeriodField = observer(function PeriodField({
  customize,
  which,
}: {
  customize: CustomizeGraph;
  which: 'selected' | 'compared';
}) {
  const text = useText<Key>();
  const { edit } = customize;
  return (
    <QelField
      {...edit.field(which)}
      label={`vandrel.app.time.admin.hub.graph.${which}` satisfies Key}
      onChange={(name) => customize.choosePeriod(which, name as PeriodName)}
      options={periodNames.map((name) => [
        name,
        text(periodTexts[name]) + periodDatesSuffix(name, edit.context!.firstDay),
      ])}
    />
  );
});

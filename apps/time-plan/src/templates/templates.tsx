import './templates.css';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { dates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { BackLink } from '@vandrel/framework/kit/unified-header';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { useText } from '@vandrel/framework/locale';
import { realDay } from '@vandrel/time/clock';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import type { ScheduleHost } from '../schedule/schedule-controller';
import type { Template } from '../shifts/template-shift';
import { templateAnalytics } from './template-analytics';
import { TemplateDayList, TemplateGrid } from './template-days';
import { TemplatesController, templateMessageArea } from './templates-controller';
import type { Key } from './texts/en';

const idPrefix = 'vandrel.app.time.admin.schedule.template';

/** Replaces the schedule. Shows all templates, and beside them the shifts of the open one. */
export const Templates = observer(function Templates({
  host,
  onBack,
}: {
  host: ScheduleHost;
  onBack(): void;
}) {
  const text = useText<Key>();
  const templates = useController(() => new TemplatesController(host));
  const leave = () => {
    templateAnalytics.leave(templates.templateCount, text(`${idPrefix}.back`));
    onBack();
  };
  return (
    <div className="time-templates" data-vndlautoid={idPrefix}>
      <nav>
        <BackLink text={`${idPrefix}.back`} onClick={leave} />
      </nav>
      <h2>{text(`${idPrefix}.label`)}</h2>
      <TemplateList
        templates={templates}
        current={templates.loadingId ?? templates.selectedTemplate?.ScheduleTempID}
        onOpen={templates.choose}
      >
        <TemplateDetail templates={templates} />
      </TemplateList>
    </div>
  );
});

interface ListProps {
  templates: TemplatesController;
  current?: number;
  onOpen(template: Template): unknown;
  children?: React.ReactNode;
}

export const TemplateList = observer(function TemplateList({
  templates,
  current,
  onOpen,
  children,
}: ListProps) {
  const text = useText<Key>();
  const { list, rights, addTemplate } = templates;
  const addFirst = () => {
    templateAnalytics.addFirst(text(`${idPrefix}.new`));
    addTemplate({ isFromList: false });
  };
  return (
    <QelLoad load={list} header={`${idPrefix}.failed`} skeleton={<QelSkeleton rows={5} />}>
      {(all) =>
        all.length === 0 ? (
          <QelEmptyStateMessage
            icon="quon-i-time-calendar-01"
            title={`${idPrefix}.none`}
            description={`${idPrefix}.noneText`}
          >
            {rights.add && <QelButton kind="primary" text={`${idPrefix}.new`} onClick={addFirst} />}
          </QelEmptyStateMessage>
        ) : (
          <div className="time-templates-columns">
            <section aria-label={text(`${idPrefix}.label`)}>
              {rights.add && (
                <QelButton
                  kind="secondary"
                  icon="cross-plus"
                  text={`${idPrefix}.new`}
                  onClick={() => addTemplate({ isFromList: true })}
                />
              )}
              <QelCardList>
                {all.map((template) => (
                  <QelRow
                    key={template.ScheduleTempID}
                    isCurrent={template.ScheduleTempID === current}
                    onOpen={() => void onOpen(template)}
                  >
                    <span className="time-template-card">
                      <strong>{template.ScheduleTempName}</strong>
                      <small>
                        {text(
                          `${idPrefix}.repeats${template.NoOfDays === 1 ? 'Daily' : ''}`,
                          template.NoOfDays,
                        )}
                      </small>
                    </span>
                  </QelRow>
                ))}
              </QelCardList>
            </section>
            {children}
          </div>
        )
      }
    </QelLoad>
  );
});

interface DetailProps {
  templates: TemplatesController;
  /** True on narrow screens. The template is then in a drawer that already shows its title. */
  isNarrow?: boolean;
  onDeleted?(): void;
}

export const TemplateDetail = observer(function TemplateDetail({
  templates,
  isNarrow = false,
  onDeleted,
}: DetailProps) {
  const { selectedTemplate: template, shiftsLoad, shifts } = templates;
  if (!template || !shiftsLoad) return <QelMessages id={templateMessageArea} />;
  // The list already highlights the newly chosen template. Until it is loaded, the old one can't be
  // used, so that nobody publishes it by mistake.
  return (
    <section
      className="time-template"
      aria-label={template.ScheduleTempName}
      inert={templates.loadingId !== undefined}
    >
      <TemplateHeader
        templates={templates}
        template={template}
        isNarrow={isNarrow}
        onDeleted={onDeleted}
      />
      <QelMessages id={templateMessageArea} />
      <QelLoad
        load={shiftsLoad}
        header={`${idPrefix}.failed`}
        skeleton={<QelSkeleton rows={template.NoOfDays} />}
      >
        {() => (
          <>
            {shifts.length === 0 && templates.canEditShifts && (
              <NoShifts key={template.ScheduleTempID} templates={templates} />
            )}
            {isNarrow ? (
              <TemplateDayList templates={templates} template={template} />
            ) : (
              <TemplateGrid templates={templates} template={template} />
            )}
          </>
        )}
      </QelLoad>
    </section>
  );
});

function publishingText(
  { AutoGenerate, AutoGeneratedUntil }: Template,
  text: (key: Key, ...args: unknown[]) => string,
): string {
  if (!AutoGenerate) return text(`${idPrefix}.byHand`);
  const until = realDay(AutoGeneratedUntil);
  return until
    ? text(`${idPrefix}.automatic`, dates.day(until))
    : text(`${idPrefix}.automaticSoon`);
}

const TemplateHeader = observer(function TemplateHeader({
  templates,
  template,
  isNarrow,
  onDeleted,
}: DetailProps & { template: Template }) {
  const text = useText<Key>();
  const { rights, hours, assignedEmployees, publishing, assign, editTemplate, deleteTemplate } =
    templates;
  const { ScheduleTempName: name, NoOfDays } = template;
  const employees =
    assignedEmployees.length > 0
      ? text(`${idPrefix}.assigned`, assignedEmployees.length)
      : text(`${idPrefix}.assign`);
  const remove = async () => {
    const isDeleted = await deleteTemplate(template);
    if (isDeleted) onDeleted?.();
  };
  const options = compact([
    rights.edit && { text: `${idPrefix}.edit`, onClick: editTemplate },
    rights.delete && { text: `${idPrefix}.delete`, onClick: remove },
  ]);
  return (
    <header className="time-template-head">
      <div>
        {!isNarrow && <h3>{name}</h3>}
        <p>
          {text(`${idPrefix}.repeats${NoOfDays === 1 ? 'Daily' : ''}`, NoOfDays)}{' '}
          {publishingText(template, text)}
        </p>
        <p>{text(`${idPrefix}.hours`, hours)}</p>
      </div>
      <div className="time-template-actions">
        {rights.assign && (
          <QelButton
            size="small"
            text={employees}
            onClick={() => assign(employees)}
            autoId={`${idPrefix}.assign`}
          />
        )}
        {rights.edit && (
          <QelButton
            kind="primary"
            size="small"
            text={`${idPrefix}.publish`}
            autoId={`${idPrefix}.grid.header.button.publish`}
            loading={publishing.isRunning}
            onClick={() => void publishing.run()}
          />
        )}
        {options.length > 0 && (
          <QelRowMenu label={text(`${idPrefix}.options`, name)} options={() => options} />
        )}
      </div>
    </header>
  );
});

const hintHiddenKey = 'timeAdminTemplates.noShiftsHidden';

/** Explains what to do with an empty template, until the user hides the message. */
function NoShifts({ templates }: { templates: TemplatesController }) {
  const storage = inject(LocalStorage);
  const [isClosed, setIsClosed] = useState(() => storage.get<boolean>(hintHiddenKey) ?? false);
  /** The user's choice not to see the message again. */
  const [isHintHidden, setIsHintHidden] = useState(false);
  useEffect(() => {
    if (!isClosed) templateAnalytics.showHint();
  }, [isClosed]);
  if (isClosed) return null;
  const close = () => {
    if (isHintHidden) storage.set(hintHiddenKey, true);
    setIsClosed(true);
  };
  const dismiss = () => {
    templateAnalytics.closeHint(isHintHidden);
    close();
  };
  const add = () => {
    templates.addFirstShift({ isHintHidden });
    close();
  };
  return (
    <QelAlert status="INFORMATION" header={`${idPrefix}.noShifts`} onDismiss={dismiss}>
      <div slot="description" className="time-template-notice">
        <QelButton kind="tertiary" size="small" text={`${idPrefix}.addShifts`} onClick={add} />
        <QelCheck
          name="known"
          label={`${idPrefix}.dontShow`}
          value={isHintHidden}
          onChange={setIsHintHidden}
        />
      </div>
    </QelAlert>
  );
}

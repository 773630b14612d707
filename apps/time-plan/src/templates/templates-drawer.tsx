import './templates.css';
import { initials, lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { sortedByName } from '@vandrel/time/schedule-client';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import type { ScheduleHost } from '../schedule/schedule-controller';
import type { Template } from '../shifts/template-shift';
import { TemplateDetail, TemplateList } from './templates';
import { TemplatesController, templateMessageArea } from './templates-controller';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.schedule.template';
const detailDrawer =
  'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleTemplatePublishTabletDrawer';

export interface TemplatesDrawerContext {
  host: ScheduleHost;
  /** Called after publishing, because the schedule below the drawer then has new shifts. */
  onPublished(): unknown;
}

/** The list of templates as a drawer, for narrow screens. */
export const TemplatesDrawer = observer(function TemplatesDrawer() {
  const { context } = useController(() => new DrawerBase<TemplatesDrawerContext>());
  return (
    <DrawerFrame title={`${textPrefix}.label`}>{context && <List {...context} />}</DrawerFrame>
  );
});

function List({ host, onPublished }: TemplatesDrawerContext) {
  const templates = useController(() => new TemplatesController(host, onPublished));
  const open = async (template: Template) => {
    const isLoaded = await templates.choose(template);
    if (isLoaded) openDrawer(detailDrawer, { templates });
  };
  return (
    <>
      <QelMessages id={templateMessageArea} />
      <TemplateList templates={templates} current={templates.loadingId} onOpen={open} />
    </>
  );
}

export interface TemplateDetailDrawerContext {
  templates: TemplatesController;
}

/** One template with its days and employees, as a drawer for narrow screens. */
export const TemplateDetailDrawer = observer(function TemplateDetailDrawer() {
  const drawer = useController(() => new DrawerBase<TemplateDetailDrawerContext>());
  const { templates } = drawer.context ?? {};
  return (
    <DrawerFrame title={templates?.selectedTemplate?.ScheduleTempName}>
      {templates && (
        <>
          <TemplateDetail templates={templates} isNarrow onDeleted={() => void drawer.goBack()} />
          {templates.rights.assign && <Assigned templates={templates} />}
        </>
      )}
    </DrawerFrame>
  );
});

const Assigned = observer(function Assigned({ templates }: TemplateDetailDrawerContext) {
  const text = useText<Key>();
  const { selectedTemplate, assignableEmployees, host } = templates;
  const id = selectedTemplate?.ScheduleTempID;
  const readAssignments = (ScheduleTemplateID: number) =>
    host.account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ASSIGNMENTS_FOR_TEMPLATE', {
      ScheduleTemplateID,
    });
  const [load] = useState(() => new Load(readAssignments));
  useEffect(() => (id ? load.start(id) : undefined), [load, id, assignableEmployees.value]);
  return (
    <section>
      <h3>{text(`${textPrefix}.employees`)}</h3>
      <QelLoad load={load}>
        {({ AssignmentList = [], TemplateOwnerFirstName, TemplateOwnerLastName }) => (
          <>
            {selectedTemplate?.IsPrivate && (
              <p>
                {text(
                  `${textPrefix}.ownedBy`,
                  lastNameFirst(TemplateOwnerLastName, TemplateOwnerFirstName),
                )}
              </p>
            )}
            {AssignmentList.length === 0 && <p>{text(`${textPrefix}.nobody`)}</p>}
            <QelCardList>
              {sortedByName(AssignmentList).map(({ UserID, FirstName, LastName }) => (
                <li key={UserID} className="time-template-person">
                  <QelAvatar size="small" initials={initials(LastName, FirstName)} />
                  {lastNameFirst(LastName, FirstName)}
                </li>
              ))}
            </QelCardList>
          </>
        )}
      </QelLoad>
    </section>
  );
});

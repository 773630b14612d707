import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { timeAccount } from '@vandrel/time/account';
import { rightsIn } from '@vandrel/time/rights';
import { useRef, useState } from 'react';
import { Schedule } from '../schedule/schedule';
import type { ScheduleController, ScheduleHost } from '../schedule/schedule-controller';
import type { Key } from '../schedule/texts/en';
import { templateAnalytics } from '../templates/template-analytics';
import { Templates } from '../templates/templates';
import type { Key as TemplateKey } from '../templates/texts/en';

const own = 'vandrel.app.time.admin.schedule';
const templatesDrawer = 'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleTemplateAltViewDrawer';

async function hostOf(company: Place['company']): Promise<ScheduleHost> {
  const account = timeAccount(company);
  const [preference, access, now] = await Promise.all([account.preference(), account.access(), account.now()]);
  return { account, preference, access, now };
}

/** Who works when, for those who plan it, and the templates of what repeats. */
export function Schedules() {
  const { load } = useController(() => loadOnce(hostOf));
  const [isAtTemplates, setIsAtTemplates] = useState(false);
  const place = useRef<HTMLDivElement>(null);
  const turn = (toTemplates: boolean) => {
    // The button that was pressed goes.
    place.current!.focus({ preventScroll: true });
    setIsAtTemplates(toTemplates);
  };
  const openTemplates = ({ host, shown, isNarrow, plan }: ScheduleController) => {
    templateAnalytics.TemplatesButtonClicked(shown);
    if (!isNarrow && !DeviceProfile.isTablet) turn(true);
    else void inject(DrawerManager).openDrawer(templatesDrawer, 'appDrawer', { host, onPublished: plan.again });
  };
  const templatesButton = (schedule: ScheduleController) =>
    rightsIn(schedule.host.access).section('SCHEDULES_TEMPLATES').view && (
      <QelButton
        kind="tertiary"
        text={'vandrel.app.time.admin.schedule.template.label' satisfies TemplateKey}
        autoId={`${own}.templates`}
        onClick={() => openTemplates(schedule)}
      />
    );
  return (
    <div ref={place} tabIndex={-1}>
      <QelLoad load={load} header={`${own}.failed` satisfies Key} skeleton={<QelSkeleton rows={8} />}>
        {(host) =>
          isAtTemplates ? <Templates host={host} onBack={() => turn(false)} /> : <Schedule host={host} tools={templatesButton} />
        }
      </QelLoad>
    </div>
  );
}

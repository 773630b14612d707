import { STRUCTURE_CHANGED, type TimelineEntry } from '@vandrel/company/structure';
import { useController } from '@vandrel/framework/controller';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { useCompany } from '@vandrel/framework/place';
import { QuonActivityGroup } from '@vandrel/quon/react/activity-group';
import { QuonActivityTimeline } from '@vandrel/quon/react/activity-timeline';
import { sortBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { openChangeRemoval } from './removal-dialog';
import { useStructure } from './structure-stage';
import { labelOf, loadStructureUnit, type StructureUnitRecord } from './structure-units';
import type { OrgKey } from './texts/en';
import { UnitFrame } from './unit-frame';
import { useLabel } from './unit-parts';

export const UnitHistory = observer(function UnitHistory() {
  const text = useText<OrgKey>();
  const stage = useStructure();
  const { unitId, knownUnit } = stage;
  const { load } = useController(() =>
    loadOnce(({ caid }: ClientSelectionItem) => loadStructureUnit(caid, unitId), {
      follows: STRUCTURE_CHANGED,
    }),
  );
  const unit = load.value?.unit ?? knownUnit;
  const label = useLabel(unit);
  return (
    <UnitFrame
      breadcrumbs={[
        { text: label, open: () => stage.openUnit(unit ?? { id: unitId }) },
        { text: text('entOrg.activityTimeline') },
      ]}
      titleKey="entOrg.activityTimeline"
      body={
        <QelLoad load={load} skeleton={<QelSkeleton className="zrt-container" rows={6} />}>
          {(record) => (
            <QelCard header={labelOf(record.unit)} description="entOrg.activityTimelineCardDesc">
              <Timeline {...record} />
            </QelCard>
          )}
        </QelLoad>
      }
    />
  );
});

const knownTypes = ['ADDED', 'EDITED', 'MOVED', 'ENDED'];

const Timeline = observer(function Timeline({ unit, today }: StructureUnitRecord) {
  const text = useText<OrgKey>();
  const dates = useDates();
  const company = useCompany();
  const { access } = useStructure();
  const entries = sortBy(unit.effectivityTimeline ?? [], ['effectiveDate']).reverse();
  if (entries.length === 0) return <QelEmptyStateMessage title="entOrg.noActivity" />;
  return (
    <QuonActivityTimeline>
      {entries.map((entry, index) => {
        const {
          id,
          effectiveDate,
          enteredBy,
          enteredOn,
          isRemovable = effectiveDate > today,
        } = entry;
        const description = descriptionOf(entry, company, text);
        const day = dates.day(effectiveDate);
        const entryDay = dates.day(enteredOn);
        return (
          <QuonActivityGroup key={id ?? index}>
            <strong slot="caption">{day}</strong>
            <span>{description}</span>
            {entryDay && (
              <small>
                {enteredBy
                  ? text('entOrg.enteredBy', enteredBy, entryDay)
                  : text('entOrg.enteredOn', entryDay)}
              </small>
            )}
            {isRemovable && id && access.value?.canChange && (
              <span>
                <QelButton
                  size="small"
                  onClick={() => void openChangeRemoval({ unit, entry, company, description })}
                >
                  <span aria-hidden="true">{text('entOrg.remove')}</span>
                  <span className="sr-only">{text('entOrg.removeWhat', description, day)}</span>
                </QelButton>
              </span>
            )}
          </QuonActivityGroup>
        );
      })}
    </QuonActivityTimeline>
  );
});

type Text = ReturnType<typeof useText<OrgKey>>;

/** Returns a text such as "Moved below 10 - Retail". */
function descriptionOf(
  { type, parentName, ...names }: TimelineEntry,
  { displayName }: ClientSelectionItem,
  text: Text,
): string {
  if (!knownTypes.includes(type)) return text('entOrg.wasOther');
  const target = type === 'MOVED' ? (parentName ?? displayName) : labelOf(names);
  return text(`entOrg.was${type}`, target);
}

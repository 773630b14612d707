import './work-details-fields.css';
import { type Option, QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { useMemo } from 'react';
import { jobCostingLevel, laborDistributionLevel, unassigned } from '../codes/codes';
import type { TimePreference, WorkDetails } from '../records/records';
import type { Key } from '../texts/en';
import type { LaborLevelNode, LaborLevels } from './labor-levels';

interface WorkDetailsFieldsProps {
  levels: LaborLevels;
  details: WorkDetails;
  preference: TimePreference | undefined;
  /** The text next to the person's own units. */
  usualLabel: string;
  /**
   * The label of an extra option that leaves the field open. Work is then booked where the person
   * usually works.
   */
  openLabel?: string;
  autoId: string;
  onChange(fields: Partial<WorkDetails>): void;
}

export function WorkDetailsFields({
  levels,
  details,
  preference,
  usualLabel,
  openLabel,
  autoId,
  onChange,
}: WorkDetailsFieldsProps) {
  const text = useText<Key>();
  const none = text('app.time.shared.unassigned');
  const left: readonly Option[] = openLabel ? [{ id: 0, displayName: openLabel }] : [];
  const units = useMemo(() => {
    const option = ({ LLDetailID: id, DetailName, children }: LaborLevelNode): Option => ({
      id,
      displayName: id === unassigned ? none : DetailName,
      children: children.map(option),
      ...(id === levels.home?.DetailID && { secondaryText: usualLabel }),
    });
    return levels.units.filter((unit) => !unit.parent).map(option);
  }, [levels, usualLabel, none]);
  const others = (level: typeof jobCostingLevel | typeof laborDistributionLevel) =>
    levels
      .choices(level, none)
      .map(({ DetailID: id, DetailName: displayName, IsHomeLaborLevel }) => ({
        id,
        displayName,
        ...(IsHomeLaborLevel && { secondaryText: usualLabel }),
      }));
  const unit = levels.units.find((one) => one.LLDetailID === details.LaborLevelDetailID);
  return (
    <div className="time-work-details">
      <Selector
        label={preference?.LLLabel || text('app.time.workDetails.unit')}
        autoId={`${autoId}.orgUnit`}
        options={units}
        left={left}
        chosen={
          unit
            ? {
                id: unit.LLDetailID,
                displayName: unit.LLDetailID === unassigned ? none : levels.uniqueNameOf(unit),
              }
            : left[0]
        }
        collapsed={preference?.QuonTimeShowLLCollapsed}
        onChoose={(LaborLevelDetailID) => onChange({ LaborLevelDetailID })}
      />
      <Selector
        label={text('app.time.workDetails.job')}
        autoId={`${autoId}.jobCosting`}
        options={others(jobCostingLevel)}
        left={left}
        chosen={details.JobCostingDetailID}
        onChoose={(JobCostingDetailID) => onChange({ JobCostingDetailID })}
      />
      <Selector
        label={text('app.time.workDetails.distribution')}
        autoId={`${autoId}.laborDistribution`}
        options={others(laborDistributionLevel)}
        left={left}
        chosen={details.LaborDistributionDetailID}
        onChoose={(LaborDistributionDetailID) => onChange({ LaborDistributionDetailID })}
      />
    </div>
  );
}

interface SelectorProps {
  label: string;
  autoId: string;
  options: readonly Option[];
  /** The option that leaves the field open. */
  left: readonly Option[];
  /** The selected option, or only its id if the options are shown as buttons. */
  chosen: Option | number | undefined;
  collapsed?: boolean;
  onChoose(id: number): void;
}

function Selector({ label, options, left, chosen, onChoose, ...selector }: SelectorProps) {
  if (options.length === 0) return null;
  const all = [...left, ...options];
  const value = typeof chosen === 'object' ? chosen : all.find(({ id }) => id === chosen);
  return (
    <div>
      <span aria-hidden="true">{label}</span>
      <QelOptionSelector
        {...selector}
        header={label}
        options={all}
        value={value ? [value] : []}
        onApply={([one]) => one && onChoose(Number(one.id))}
      />
    </div>
  );
}

import './work-details-fields.css';
import { type Option, QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { useMemo } from 'react';
import { jobCostingLevel, laborDistributionLevel, unassigned } from '../codes/codes';
import type { TimePreference, WorkDetails } from '../records/records';
import type { Key } from '../texts/en';
import type { CostLevel, LaborLevelNode, LaborLevels } from './labor-levels';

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
  const unassignedText = text('app.time.shared.unassigned');
  const openOption = openLabel ? { id: 0, displayName: openLabel } : undefined;
  const unitOptions = useMemo(() => {
    const optionOf = ({ LLDetailID: id, DetailName, children }: LaborLevelNode): Option => ({
      id,
      displayName: id === unassigned ? unassignedText : DetailName,
      children: children.map(optionOf),
      ...(id === levels.homeUnit?.DetailID && { secondaryText: usualLabel }),
    });
    const topUnits = levels.units.filter((unit) => !unit.parent);
    return topUnits.map(optionOf);
  }, [levels, usualLabel, unassignedText]);
  const optionsOn = (level: CostLevel): Option[] =>
    levels
      .choices(level, unassignedText)
      .map(({ DetailID: id, DetailName: displayName, IsHomeLaborLevel }) => ({
        id,
        displayName,
        ...(IsHomeLaborLevel && { secondaryText: usualLabel }),
      }));
  const unit = levels.units.find((one) => one.LLDetailID === details.LaborLevelDetailID);
  const chosenUnit = unit && {
    id: unit.LLDetailID,
    displayName: unit.LLDetailID === unassigned ? unassignedText : levels.uniqueNameOf(unit),
  };
  return (
    <div className="time-work-details">
      <Selector
        label={preference?.LLLabel || text('app.time.workDetails.unit')}
        autoId={`${autoId}.orgUnit`}
        options={unitOptions}
        openOption={openOption}
        chosenOption={chosenUnit ?? openOption}
        collapsed={preference?.QuonTimeShowLLCollapsed}
        onChoose={(LaborLevelDetailID) => onChange({ LaborLevelDetailID })}
      />
      <Selector
        label={text('app.time.workDetails.job')}
        autoId={`${autoId}.jobCosting`}
        options={optionsOn(jobCostingLevel)}
        openOption={openOption}
        chosenOption={details.JobCostingDetailID}
        onChoose={(JobCostingDetailID) => onChange({ JobCostingDetailID })}
      />
      <Selector
        label={text('app.time.workDetails.distribution')}
        autoId={`${autoId}.laborDistribution`}
        options={optionsOn(laborDistributionLevel)}
        openOption={openOption}
        chosenOption={details.LaborDistributionDetailID}
        onChoose={(LaborDistributionDetailID) => onChange({ LaborDistributionDetailID })}
      />
    </div>
  );
}

interface SelectorProps {
  label: string;
  autoId: string;
  options: readonly Option[];
  /** An extra option that leaves the field open. */
  openOption: Option | undefined;
  /** The selected option, or only its id if the options are shown as buttons. */
  chosenOption: Option | number | undefined;
  collapsed?: boolean;
  onChoose(id: number): void;
}

function Selector({
  label,
  options,
  openOption,
  chosenOption,
  onChoose,
  ...selectorProps
}: SelectorProps) {
  if (options.length === 0) return null;
  const allOptions = openOption ? [openOption, ...options] : options;
  const value =
    typeof chosenOption === 'object'
      ? chosenOption
      : allOptions.find(({ id }) => id === chosenOption);
  return (
    <div>
      <span aria-hidden="true">{label}</span>
      <QelOptionSelector
        {...selectorProps}
        header={label}
        options={allOptions}
        value={value ? [value] : []}
        onApply={([one]) => one && onChoose(Number(one.id))}
      />
    </div>
  );
}

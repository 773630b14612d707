import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { measured } from '@vandrel/framework/measured';
import { rateText } from '@vandrel/framework/money';
import { displayTime, midnightWallClock } from '@vandrel/time/clock';
import { batchModifierTypes } from '@vandrel/time/codes';
import { nothingChosen } from '@vandrel/time/labor-levels';
import type { BatchModifier } from '@vandrel/time/many-people';
import { type DetailsProps, manyAction } from '@vandrel/time/many-people-frame';
import { rightsIn } from '@vandrel/time/rights';
import { TimeField } from '@vandrel/time/time-field';
import { compact } from 'es-toolkit';
import { useState } from 'react';
import { rateIn } from '../details/rules/rules';
import { dateParamsOf, daysReviewLine, usualLimits } from './cards';
import { Days, WorkDetailsField } from './fields';
import {
  emptyRow,
  type ModifierFields,
  type ModifierRow,
  modifierDetailKind,
  modifiersRequest,
  withChosenModifiers,
} from './modifiers-request';
import { type CardOptions, forChosenPeople, placeReviewLine, readOptions } from './options';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.batch.modifiers';
const testIdPrefix = 'vandrel.app.time.timecard.batchaction.managemodifiers';
/**
 * These modifier types need at least one detail row. Without rows, the other types apply to
 * everything, or they take no details.
 */
const typesNeedingDetails: readonly number[] = [
  batchModifierTypes.MODIFIERSTYPE_ADDPOINTS,
  batchModifierTypes.MODIFIERSTYPE_MODIFYPOINTS,
  batchModifierTypes.MODIFIERSTYPE_APPLYSHIFTDIFFERENTIAL,
  batchModifierTypes.MODIFIERSTYPE_OVERRIDE_SHIFT_DIFFERENTIAL_MODIFIER,
];

type Props = DetailsProps<ModifierFields, CardOptions>;

function Details({ edit, details, options, host }: Props) {
  const text = useText<Key>();
  const { action, chosenModifiers, rows } = details;
  const [hasPlace, setHasPlace] = useState(
    details.usesHomeLaborLevels || details.where !== nothingChosen,
  );
  const isApplied = action === 'APPLY_MODIFIERS';
  const choose = (modifier: BatchModifier, isChosen: boolean) => {
    const otherModifiers = chosenModifiers.filter(
      ({ ModifierID }) => ModifierID !== modifier.ModifierID,
    );
    edit.change(
      withChosenModifiers(details, isChosen ? [...otherModifiers, modifier] : otherModifiers),
    );
  };
  return (
    <>
      <Days
        edit={edit}
        days={details}
        limits={usualLimits}
        testId={`${testIdPrefix}.adddetails.daterangeselector`}
      />
      <QelField
        {...edit.field('action')}
        label={`${textPrefix}.action`}
        options={(['APPLY_MODIFIERS', 'REMOVE_MODIFIERS'] as const).map((one) => [
          one,
          `${textPrefix}.${one}` satisfies Key,
        ])}
        className="card-batch-short"
      />
      <fieldset className="card-batch-part">
        <legend>{text(`${textPrefix}.which`)}</legend>
        {options.ModifiersList.map((modifier) => {
          const { ModifierID: id, ModifierName: name = '' } = modifier;
          const isChosen = chosenModifiers.some(({ ModifierID }) => ModifierID === id);
          return (
            <div key={id}>
              <QelCheck
                name={`modifier_${id}`}
                label={name}
                value={isChosen}
                onChange={(isNowChosen) => choose(modifier, isNowChosen)}
              />
              {isChosen && isApplied && rows[id] && (
                <Rows
                  modifier={modifier}
                  rows={rows[id]}
                  options={options}
                  preference={host.preference}
                  onChange={(next) => edit.change({ rows: { ...rows, [id]: next } })}
                />
              )}
            </div>
          );
        })}
        {chosenModifiers.length > 0 && (
          <QelButton
            kind="tertiary"
            size="small"
            text={`${textPrefix}.clear`}
            autoId={`${testIdPrefix}.adddetails.modifiers.clear`}
            onClick={() => edit.change(withChosenModifiers(details, []))}
          />
        )}
      </fieldset>
      {isApplied && chosenModifiers.some((one) => modifierDetailKind(one) === 'rate') && (
        <QelFigureField
          {...edit.field('rate')}
          label={`${textPrefix}.rate`}
          required
          error={`${textPrefix}.rateMissing`}
          read={rateIn}
          className="card-batch-short"
        />
      )}
      {isApplied && (
        <QelCard
          header={`${textPrefix}.where`}
          collapsible
          open={hasPlace}
          onToggle={setHasPlace}
          autoId="vandrel.app.time.timecard.batchaction.moreoptionscard.laborlevel"
        >
          {hasPlace && (
            <>
              <QelCheck {...edit.field('usesHomeLaborLevels')} label={`${textPrefix}.home`} />
              {!details.usesHomeLaborLevels && (
                <WorkDetailsField
                  {...edit.field('where')}
                  options={options}
                  host={host}
                  openLabel="vandrel.app.time.batch.asIs"
                />
              )}
            </>
          )}
        </QelCard>
      )}
    </>
  );
}

const groupsIn = ({ PointsTrackingRules }: CardOptions) =>
  PointsTrackingRules.map(
    (one) => [`${one.PointsTrackingRuleID}`, one.PointsTrackingRuleGroupName ?? ''] as const,
  );
const differentialsIn = ({ ShiftDifferentials }: CardOptions) =>
  ShiftDifferentials.map((one) => [`${one.ShiftDiffPolicyDetailID}`, one.Name ?? ''] as const);

interface RowsProps {
  modifier: BatchModifier;
  rows: readonly ModifierRow[];
  options: CardOptions;
  preference: Props['host']['preference'];
  onChange(rows: readonly ModifierRow[]): void;
}

function Rows({ modifier, rows, options, preference, onChange }: RowsProps) {
  const isNeeded = typesNeedingDetails.includes(modifier.ModifierType ?? -1);
  const hasPoints = modifierDetailKind(modifier) === 'points';
  return (
    <div className="card-batch-modifier">
      {rows.map((row, index) => {
        const change = (next: Partial<ModifierRow>) =>
          onChange(rows.with(index, { ...row, ...next }));
        const name = `modifier_${modifier.ModifierID}_${index}`;
        const field = (member: keyof ModifierRow) => ({
          name: `${name}_${member}`,
          value: row[member],
          onChange: (value: string) => change({ [member]: value }),
        });
        return (
          // The index is a safe key, because rows are only added and removed at the end.
          <div key={index} className="card-batch-row">
            {hasPoints ? (
              <>
                <QelField
                  {...field('rule')}
                  label={`${textPrefix}.rule`}
                  required={isNeeded}
                  error={`${textPrefix}.ruleMissing`}
                  empty={isNeeded ? `${textPrefix}.choose` : `${textPrefix}.any`}
                  options={groupsIn(options)}
                />
                {row.rule && (
                  <QelFigureField
                    {...field('points')}
                    label={`${textPrefix}.points`}
                    required={isNeeded}
                    error={`${textPrefix}.pointsMissing`}
                  />
                )}
              </>
            ) : (
              <>
                <QelField
                  {...field('differential')}
                  label={`${textPrefix}.differential`}
                  required={isNeeded}
                  error={`${textPrefix}.differentialMissing`}
                  empty={isNeeded ? `${textPrefix}.choose` : `${textPrefix}.any`}
                  options={differentialsIn(options)}
                />
                {row.differential && (
                  <>
                    <TimeField
                      {...field('start')}
                      label={`${textPrefix}.start`}
                      preference={preference}
                      required
                    />
                    <TimeField
                      {...field('end')}
                      label={`${textPrefix}.end`}
                      preference={preference}
                      earlierTime={row.start}
                      required
                    />
                  </>
                )}
              </>
            )}
          </div>
        );
      })}
      <div>
        <QelButton
          kind="tertiary"
          size="small"
          icon="cross-plus"
          text={`${textPrefix}.another`}
          onClick={() => onChange([...rows, emptyRow])}
        />
        {rows.length > 1 && (
          <QelButton
            kind="tertiary"
            size="small"
            text={`${textPrefix}.fewer`}
            onClick={() => onChange(rows.slice(0, -1))}
          />
        )}
      </div>
    </div>
  );
}

/** Removing a modifier takes no details. Those that were entered for applying it are dropped. */
const withoutUnusedFields = (details: ModifierFields): ModifierFields =>
  details.action === 'APPLY_MODIFIERS'
    ? details
    : { ...details, rows: {}, rate: '', where: nothingChosen, usesHomeLaborLevels: false };

/** Returns a modifier with its details as text, such as "Add points (Attendance, 1.5)". */
function modifierText(
  { ModifierID, ModifierName = '' }: BatchModifier,
  rows: ModifierFields['rows'],
  options: CardOptions,
  host: Props['host'],
) {
  const nameIn = (choices: readonly (readonly [id: string, name: string])[], id: string) =>
    choices.find(([choiceId]) => choiceId === id)?.[1];
  const time = (entered: string) => displayTime(`2000-01-01T${entered}:00`, host.preference);
  const rowTexts = (rows[ModifierID] ?? []).map(({ rule, points, differential, start, end }) => {
    if (rule) return compact([nameIn(groupsIn(options), rule), points]).join(', ');
    if (!differential) return undefined;
    return `${nameIn(differentialsIn(options), differential)}, ${time(start)} – ${time(end)}`;
  });
  const details = compact(rowTexts).join('; ');
  return details ? `${ModifierName} (${details})` : ModifierName;
}

const measureLabels = {
  APPLY_MODIFIERS: 'MANAGE_MODIFIERS_APPLY',
  REMOVE_MODIFIERS: 'MANAGE_MODIFIERS_REMOVE',
} as const;

export const manageModifiers = manyAction<ModifierFields, CardOptions>({
  title: textPrefix satisfies Key,
  text: `${textPrefix}.text`,
  doneText: `${textPrefix}.done`,
  icon: 'filter-slider',
  testId: testIdPrefix,
  ...forChosenPeople,
  isFor: ({ access }) => rightsIn(access).section('MODIFIERS').edit,
  load: readOptions,
  initialDetails: () => ({
    from: '',
    to: '',
    action: 'APPLY_MODIFIERS',
    chosenModifiers: [],
    rows: {},
    rate: '',
    where: nothingChosen,
    usesHomeLaborLevels: false,
  }),
  Fields: Details,
  check: ({ chosenModifiers }) =>
    chosenModifiers.length === 0 ? (`${textPrefix}.missing` satisfies Key) : undefined,
  firstChangedMoment: ({ from }) => midnightWallClock(from),
  reviewLines(details, options, host) {
    const { action, chosenModifiers, rows, rate, where, usesHomeLaborLevels } =
      withoutUnusedFields(details);
    const isPaid = rate !== '' && chosenModifiers.some((one) => modifierDetailKind(one) === 'rate');
    return [
      [`${textPrefix}.action`, `${textPrefix}.${action}` satisfies Key],
      [
        `${textPrefix}.which`,
        chosenModifiers.map((one) => modifierText(one, rows, options, host)).join('; '),
      ],
      [`${textPrefix}.rate`, isPaid && rateText(rateIn(rate)!)],
      daysReviewLine(details),
      usesHomeLaborLevels
        ? [`${textPrefix}.where`, `${textPrefix}.home` satisfies Key]
        : placeReviewLine(where, options),
    ];
  },
  send({ RequestID, UserIDs }, details, { levels }, { account }) {
    const { action: ActionType } = details;
    const request = {
      RequestID,
      ...modifiersRequest(withoutUnusedFields(details), UserIDs, levels.value),
      ...dateParamsOf(details),
      ActionType,
    };
    return measured(
      measureLabels[ActionType],
      { category: 'TimeApp', tags: ['admin', 'timecard', 'batchactions'] },
      () => account.call('ADMIN.BATCHACTION.MANAGE_MODIFIERS', request),
    );
  },
});

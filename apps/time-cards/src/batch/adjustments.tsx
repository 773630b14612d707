import { type Day, type DayRange, isDay } from '@vandrel/core/day';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { AdjustmentFigure, AdjustmentTotalLine } from '@vandrel/time/adjustment-fields';
import { dayIn, midnightWallClock } from '@vandrel/time/clock';
import { nothingChosen } from '@vandrel/time/labor-levels';
import {
  type DetailsProps,
  type ManyPeopleEnvironment,
  manyAction,
} from '@vandrel/time/many-people-frame';
import {
  type AdjustmentFormula,
  dollarAmountOf,
  unitsIn,
  withoutRates,
} from '@vandrel/time/pay-adjustments';
import type { OrgDetails, WorkDetails } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import type { Key as TimeKey } from '@vandrel/time/texts';
import { compact } from 'es-toolkit';
import { adjustmentRights, isFarOff, olderKind } from '../pay-adjustments/adjustment-list';
import type { Key as AdjustmentKey } from '../pay-adjustments/texts/en';
import {
  confirmDeletion,
  dateParamsOf,
  dayReviewLine,
  daysReviewLine,
  noteReviewLine,
} from './cards';
import { Days, Note, OneDay, WorkDetailsField } from './fields';
import { type CardOptions, forChosenPeople, placeReviewLine, readOptions } from './options';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.batch.adjustments';
const testIdPrefix = 'vandrel.app.time.timecard.batchaction.managepayadjustments';

type Kind = 'ADD_PAYADJUSTMENT' | 'DELETE_PAYADJUSTMENT';

interface Fields extends DayRange {
  kind: Kind;
  /**
   * The id of the pay adjustment type, as the field gives it. "0" stands for all types, which only
   * a deletion offers.
   */
  type: string;
  day: Day;
  units: string;
  where: WorkDetails;
  note: string;
}

/** Changing the pay adjustments of many employees needs separate rights. */
function kindsFor({ access }: Pick<ManyPeopleEnvironment, 'access'>): Kind[] {
  const { setting } = rightsIn(access);
  const { add, delete: remove } = adjustmentRights(access, olderKind);
  return compact([
    add && setting('ADDPAYADJUSTMENT') && ('ADD_PAYADJUSTMENT' as const),
    remove && setting('DELETEPAYADJUSTMENT') && ('DELETE_PAYADJUSTMENT' as const),
  ]);
}

const typeOf = ({ type }: Fields, { PayAdjustmentTypes }: CardOptions) =>
  PayAdjustmentTypes.find(({ PayAdjustmentID }) => `${PayAdjustmentID}` === type);

/** The value of a unit differs between employees if it is paid at each employee's own rate. */
function formulaOf(
  details: Fields,
  options: CardOptions,
  { access }: Pick<ManyPeopleEnvironment, 'access'>,
): AdjustmentFormula | undefined {
  const type = typeOf(details, options);
  if (!type) return undefined;
  const formula = { ...type, EmpPayRate: null };
  const { canSeeRates } = adjustmentRights(access, olderKind);
  return canSeeRates ? formula : withoutRates(formula);
}

function AdjustmentFields({ edit, details, options, host }: DetailsProps<Fields, CardOptions>) {
  const text = useText<Key>();
  const kinds = kindsFor(host);
  const isNew = details.kind === 'ADD_PAYADJUSTMENT';
  const formula = formulaOf(details, options, host);
  const isNoteRequired = adjustmentRights(host.access, olderKind).isNoteRequired;
  const types = options.PayAdjustmentTypes.map(
    (one) => [`${one.PayAdjustmentID}`, one.PayAdjustmentName ?? ''] as const,
  );
  return (
    <>
      {kinds.length > 1 && (
        <QelField
          {...edit.field('kind')}
          label={`${textPrefix}.kind`}
          options={kinds.map((kind) => [kind, `${textPrefix}.${kind}` satisfies Key])}
          className="card-batch-short"
        />
      )}
      <QelField
        {...edit.field('type')}
        label={`${textPrefix}.type`}
        required
        error={`${textPrefix}.typeMissing`}
        empty={`${textPrefix}.choose`}
        options={isNew ? types : [['0', text(`${textPrefix}.all`)], ...types]}
        autoId={`${testIdPrefix}.adddetails.${isNew ? 'add' : 'delete'}payadjustmenttype`}
        className="card-batch-short"
      />
      {isNew ? (
        <>
          <OneDay
            edit={edit}
            label="vandrel.app.time.batch.day"
            testId={`${testIdPrefix}.adddetails.date`}
            fault={
              isDay(details.day) && isFarOff(details.day)
                ? ('vandrel.app.time.card.adjustments.dayFault.farOff' satisfies AdjustmentKey)
                : undefined
            }
          />
          <div className="card-batch-short">
            <AdjustmentFigure {...edit.field('units')} formula={formula} />
          </div>
          {formula && <AdjustmentTotalLine formula={formula} entered={details.units} />}
          <WorkDetailsField
            {...edit.field('where')}
            options={options}
            host={host}
            openLabel="vandrel.app.time.batch.home"
          />
        </>
      ) : (
        <Days
          edit={edit}
          days={details}
          limits={{ maxDays: 364 }}
          testId={`${testIdPrefix}.adddetails.daterangeselector`}
        />
      )}
      <Note edit={edit} required={isNoteRequired} />
    </>
  );
}

function amountText(
  details: Fields,
  options: CardOptions,
  host: ManyPeopleEnvironment,
): string | undefined {
  const formula = formulaOf(details, options, host)!;
  const amount = dollarAmountOf(formula, unitsIn(details.units, formula)!);
  return amount && qelBigDecimalToCurrency(amount);
}

export const manageAdjustments = manyAction<Fields, CardOptions>({
  title: `${textPrefix}` satisfies Key,
  text: `${textPrefix}.text`,
  doneText: `${textPrefix}.done`,
  icon: 'data-money-usdollar',
  testId: testIdPrefix,
  ...forChosenPeople,
  isFor: (host) => kindsFor(host).length > 0,
  load: readOptions,
  initialDetails: (_, host) => ({
    kind: kindsFor(host)[0]!,
    type: '',
    day: dayIn(host.now),
    units: '',
    where: nothingChosen,
    note: '',
    from: '',
    to: '',
  }),
  perChoice: () => ({ kind: { type: '', units: '' }, type: { units: '' } }),
  Fields: AdjustmentFields,
  firstChangedMoment: ({ kind, day, from }) =>
    midnightWallClock(kind === 'ADD_PAYADJUSTMENT' ? day : from),
  reviewLines: (details, options, host) => {
    const { kind, type, day, units } = details;
    const typeName =
      type === '0'
        ? (`${textPrefix}.all` satisfies Key)
        : (typeOf(details, options)?.PayAdjustmentName ?? '');
    const kindLine = [`${textPrefix}.kind`, `${textPrefix}.${kind}` satisfies Key] as const;
    const typeLine = [`${textPrefix}.type`, typeName] as const;
    if (kind === 'DELETE_PAYADJUSTMENT')
      return [kindLine, typeLine, daysReviewLine(details), noteReviewLine(details.note)];
    const formula = formulaOf(details, options, host)!;
    return [
      kindLine,
      typeLine,
      dayReviewLine(day),
      [
        formula.UnitLabel || ('app.time.adjustments.unit' satisfies TimeKey),
        formula.UseFormula && unitsIn(units, formula)?.toString(),
      ],
      [`${textPrefix}.amount`, amountText(details, options, host)],
      placeReviewLine(details.where, options),
      noteReviewLine(details.note),
    ];
  },
  confirm: async (details, people) =>
    details.kind === 'DELETE_PAYADJUSTMENT' && confirmDeletion(details, people),
  send(to, details, options, host) {
    const { account } = host;
    const { kind, type, day, units, where } = details;
    const request = { ...to, PayAdjustmentID: Number(type), Note: details.note.trim() };
    if (kind === 'DELETE_PAYADJUSTMENT')
      return account.call('ADMIN.BATCHACTION.DELETE_PAYADJUSTMENT', {
        ...request,
        ...dateParamsOf(details),
      });
    const formula = formulaOf(details, options, host)!;
    const path: Partial<OrgDetails> = options.levels.value?.pathTo(where.LaborLevelDetailID) ?? {};
    return account.call('ADMIN.BATCHACTION.ADD_PAYADJUSTMENT', {
      ...request,
      PayAdjustmentDate: midnightWallClock(day),
      Unit: unitsIn(units, formula)!.asNumber(),
      LLDetailIDs: Object.values(path).filter((id) => id !== 0),
      LLDetailIDJC: where.JobCostingDetailID,
      LLDetailIDLD: where.LaborDistributionDetailID,
      CheckExactCopy: true,
    });
  },
});

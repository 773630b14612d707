import type { DialogProps } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { formats } from '@vandrel/quon/formats';
import { testId } from '@vandrel/quon/test-ids';
import type { Beneficiary } from '../../shared/account-records';
import { FigureLine, FigureLines } from '../figure-line';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import {
  addressLines,
  byLevel,
  emptyText,
  type Level,
  lastFourDigits,
  nameOf,
  relationshipOf,
  shareText,
} from './beneficiaries';

const id = ids.BENEFICIARIES_CARD.MORE_DETAILS;
const prefixes = {
  primary: id.PRIMARY_PREFIX,
  secondary: id.SECONDARY_PREFIX,
  other: id.OTHER_PREFIX,
};

export function BeneficiaryDetails({
  data: beneficiaries,
  hide,
}: DialogProps<readonly Beneficiary[]>) {
  const text = useText<Key>();
  return (
    <DialogFrame
      testId={id.MAIN_SECTION}
      title={
        <span data-testid={id.HEADER}>{text('retirement.beneficiariesMoreDetails.header')}</span>
      }
      actions={
        <QelButton
          kind="tertiary"
          autoId={id.CLOSE_BUTTON}
          text="retirement.beneficiariesMoreDetails.closeButton"
          onClick={() => hide()}
        />
      }
    >
      {byLevel(beneficiaries).map(([level, named]) => (
        <section key={level ?? ''} className="retirement-beneficiary-details">
          {level && <h3>{text(`retirement.beneficiariesCard.${level}`)}</h3>}
          {named.map((one) => (
            <Details key={one.beneficiaryId} one={one} level={level} />
          ))}
        </section>
      ))}
    </DialogFrame>
  );
}

function Details({ one, level }: { one: Beneficiary; level: Level }) {
  const text = useText<Key>();
  const dates = useDates();
  const prefix = testId(prefixes[level ?? 'other'], one.beneficiaryId);
  const digits = lastFourDigits(one);
  const [street, town] = addressLines(one.address);
  const rows: [name: string, value: string, more?: string][] = [
    ['share', shareText(one, level)],
    [
      'ssnOrItin',
      digits ? text('retirement.beneficiariesMoreDetails.ssnMasked', digits) : emptyText,
    ],
    ['birthDate', dates.day(one.dateOfBirth) || emptyText],
    ['address', street!, town],
    ['email', one.email ?? emptyText],
    ['phone', one.telephone ? formats.phone.display(`${one.telephone}`) : emptyText],
  ];
  return (
    <article>
      <h4 data-testid={testId(prefix, 'name')}>{nameOf(one)}</h4>
      <p data-testid={testId(prefix, 'relationship')}>{relationshipOf(one)}</p>
      <FigureLines>
        {rows.map(([name, value, more]) => (
          <FigureLine
            key={name}
            label={text(`retirement.beneficiariesMoreDetails.${name}` as Key)}
            value={value}
            more={more}
            id={prefix}
            parts={{ value: name }}
          />
        ))}
      </FigureLines>
    </article>
  );
}

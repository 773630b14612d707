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
  emptyText,
  groupByLevel,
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
      {groupByLevel(beneficiaries).map(({ level, beneficiaries }) => (
        <section key={level ?? ''} className="retirement-beneficiary-details">
          {level && <h3>{text(`retirement.beneficiariesCard.${level}`)}</h3>}
          {beneficiaries.map((beneficiary) => (
            <Details key={beneficiary.beneficiaryId} beneficiary={beneficiary} level={level} />
          ))}
        </section>
      ))}
    </DialogFrame>
  );
}

function Details({ beneficiary, level }: { beneficiary: Beneficiary; level: Level }) {
  const text = useText<Key>();
  const dates = useDates();
  const prefix = testId(prefixes[level ?? 'other'], beneficiary.beneficiaryId);
  const { address, dateOfBirth, email, telephone } = beneficiary;
  const digits = lastFourDigits(beneficiary);
  const maskedSsn = digits && text('retirement.beneficiariesMoreDetails.ssnMasked', digits);
  const [street, town] = addressLines(address);
  const lines: { name: string; value: string | undefined; more?: string | undefined }[] = [
    { name: 'share', value: shareText(beneficiary, level) },
    { name: 'ssnOrItin', value: maskedSsn ?? emptyText },
    { name: 'birthDate', value: dates.day(dateOfBirth) || emptyText },
    { name: 'address', value: street, more: town },
    { name: 'email', value: email ?? emptyText },
    { name: 'phone', value: telephone ? formats.phone.display(`${telephone}`) : emptyText },
  ];
  return (
    <article>
      <h4 data-testid={testId(prefix, 'name')}>{nameOf(beneficiary)}</h4>
      <p data-testid={testId(prefix, 'relationship')}>{relationshipOf(beneficiary)}</p>
      <FigureLines>
        {lines.map(({ name, value, more }) => (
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

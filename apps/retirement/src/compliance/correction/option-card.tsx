import { useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { ReactNode } from 'react';
import { amountText } from '../../shared/typed-cell';
import { ids } from '../ids';
import type { Key } from '../texts/en';

interface OptionCardProps {
  title: string;
  description: string;
  /** If it is missing, no cost is shown. */
  amount?: number;
  amountPretext: string;
  amountSubtext?: string | false;
  correctionMethod: string;
  currentCorrectionMethod: string | undefined;
  setCorrectionMethod(method: string | undefined): void;
  /** Further fields, which appear after the option is chosen. */
  children?: ReactNode;
}

/** A card for one possible correction. A second click cancels the choice. */
export function CorrectionOptionCard(props: OptionCardProps) {
  const text = useText<Key>();
  const { title, description, amount, amountPretext, amountSubtext, correctionMethod, children } =
    props;
  const isChosen = props.currentCorrectionMethod === correctionMethod;
  const id = (part: string) => testId(ids.CORRECTION.OPTION, correctionMethod, part);
  return (
    <section
      className="correction-option zrt-container"
      data-chosen={isChosen || undefined}
      data-testid={id('div')}
    >
      <h3 data-testid={id('header')}>{title}</h3>
      <p data-testid={id('description')}>{description}</p>
      {amount !== undefined && (
        <p data-testid={id('amount')}>
          {amountPretext} <strong>{amountText(amount)}</strong>
          {amountSubtext && <small>{amountSubtext}</small>}
        </p>
      )}
      <ZrtButton
        data-variant={isChosen ? 'secondary' : 'primary'}
        data-testid={id('selectButton')}
        onClick={() => props.setCorrectionMethod(isChosen ? undefined : correctionMethod)}
      >
        {text(
          isChosen
            ? 'retirement.correction.chosen'
            : 'retirement.verifyStepPage.distribute.banner.button',
        )}
        <span className="sr-only">{title}</span>
      </ZrtButton>
      {isChosen && children}
    </section>
  );
}

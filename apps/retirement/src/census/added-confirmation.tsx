import { QelAlert } from '@vandrel/framework/kit/alert';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { useLayoutEffect, useRef } from 'react';
import { missingNames } from '../shared/missing';
import type { AddedEmployee } from './census-service';
import { censusTestIds } from './ids';
import type { Key } from './texts/en';

interface AddedConfirmationProps {
  result: AddedEmployee;
  /** A text, not a text key. */
  message: string;
}

/** The confirmation that replaces the form. It takes the focus, which was in the form. */
export function AddedConfirmation({ result, message }: AddedConfirmationProps) {
  const text = useText<Key>();
  const { confirmationNumber, missingInfo = [] } = result;
  const place = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => place.current!.focus(), []);
  return (
    <div ref={place} tabIndex={-1} className="census" data-testid={censusTestIds.CONFIRMATION}>
      <QelAlert status="SUCCESS" text={message} />
      {missingInfo.length > 0 && (
        <QelAlert status="WARNING" text={text('census.added.missing', missingNames(missingInfo))} />
      )}
      <Facts>
        <Fact label="census.confirmation">{confirmationNumber}</Fact>
      </Facts>
    </div>
  );
}

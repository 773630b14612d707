import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { useState } from 'react';
import type { Occupation } from '../shared/records';
import { ids } from './ids';
import type { Key } from './texts/en';

interface OccupationDetailsProps {
  occupation: Occupation;
  /** True if the details are collapsed at first. */
  isShort?: boolean;
}

export function OccupationDetails({ occupation, isShort = false }: OccupationDetailsProps) {
  const text = useText<Key>();
  const { code, description, occupationSynonyms = [] } = occupation;
  const [isOpen, setIsOpen] = useState(!isShort);
  const idOf = (part: string) => `${ids.occupation}.${part}.${code}`;
  const examples = occupationSynonyms.map(({ alterName }) => alterName).join(', ');
  if (!description && !examples) return null;
  return (
    <div className="taxes-occupation" data-testid={idOf('details')}>
      {isOpen && description && <p>{description}</p>}
      {isOpen && examples && (
        <p data-testid={idOf('examples')}>{text('taxes.codes.examples', examples)}</p>
      )}
      {isShort && (
        <QelButton
          kind="tertiary"
          size="small"
          autoId={idOf('button')}
          text={isOpen ? 'taxes.codes.hide' : 'taxes.codes.show'}
          onClick={() => setIsOpen(!isOpen)}
        />
      )}
    </div>
  );
}

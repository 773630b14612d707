import { useText } from '@vandrel/framework/locale';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import { answerTextOf } from './summary';
import type { Key } from './texts/en';
import type { Form5500 } from './wizard';

/**
 * Returns a function that gets the name of an insurance carrier. It is known only if the open page
 * asks for it.
 */
export function useCarrierNameLookup(form: Form5500): (carrier: string) => string {
  const text = useText<Key>();
  const section = form.page?.sections.find(({ isSchedA }) => isSchedA);
  const [nameQuestion] = section ? form.questionnaire.questionsIn(section) : [];
  return (carrier) => {
    const name = nameQuestion && answerTextOf(form, nameQuestion, { carrier });
    return name ? text('form5500.carrierAndName', carrier, name) : carrier;
  };
}

/** Selects the insurance contract. Each one has its own Schedule A. */
export const CarrierSelect = observer(function CarrierSelect({ form }: { form: Form5500 }) {
  const text = useText<Key>();
  const id = useId();
  const nameOf = useCarrierNameLookup(form);
  return (
    <ZrtInputContainer id="sched-a-carrier-select-container" className="form5500-carrier">
      <label slot="label" id="sched-a-carrier-select-label-container" htmlFor={id}>
        {text('form5500.carrier')}
      </label>
      <select
        id={id}
        value={form.carrier}
        onChange={({ target }) => void form.openCarrier(target.value)}
      >
        {form.carriers.map((carrier) => (
          <option key={carrier} value={carrier}>
            {nameOf(carrier)}
          </option>
        ))}
      </select>
    </ZrtInputContainer>
  );
});

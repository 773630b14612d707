import './ai-field.css';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtFormField } from '@vandrel/zarnet/react/form-field';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { type FocusEvent, type ReactNode, useId, useState } from 'react';
import { i10n } from '../i10n/i10n';
import { AiSparksIconSm } from './ai-sparks-icon';

const en = { show: 'Show the AI-recommended value' };
const es: typeof en = { show: 'Mostrar el valor recomendado por la IA' };
const text = i10n<keyof typeof en>({ en, es });

/** "ai-default": the field holds the recommendation; "active": it has the focus; "user-edited": the value is the user's. */
export type Treatment = 'ai-default' | 'active' | 'user-edited';

/** Whether a field still holds what was recommended. `leave` takes the value that it is left with. */
export function useRecommendationState(startsRecommended: boolean, isRecommended: (value: string) => boolean) {
  const [treatment, setTreatment] = useState<Treatment>(startsRecommended ? 'ai-default' : 'user-edited');
  return {
    treatment,
    enter: () => setTreatment('active'),
    leave: (value: string) => setTreatment(isRecommended(value) ? 'ai-default' : 'user-edited'),
  };
}

/** The id that was given, else one of its own. */
export function useFieldId(prefix: string, given?: string): string {
  const own = useId();
  return given ?? `${prefix}${own}`;
}

export interface AiFieldProps {
  id: string;
  label: ReactNode;
  treatment: Treatment;
  /** Stands behind the sparkle; without it there is none. */
  tooltipText?: ReactNode;
  error?: ReactNode;
  onFocus?(event: FocusEvent): void;
  onBlur?(event: FocusEvent): void;
  children: ReactNode;
}

/** What the fields with a recommendation have in common: the look, the label and the sparkle. */
export function AiField({ id, label, treatment, tooltipText, error, onFocus, onBlur, children }: AiFieldProps) {
  return (
    <ZrtFormField id={`formField-${id}`}>
      <ZrtInputContainer className={`quon-ai-field ${error ? 'invalid' : treatment}`} onFocus={onFocus} onBlur={onBlur}>
        <label slot="label" htmlFor={id} className="required">
          {label}
        </label>
        {tooltipText && (
          <ZrtTooltip slot="info">
            <button type="button" slot="trigger" className={`quon-ai-recommendation ${treatment}`} aria-label={text('show')}>
              <AiSparksIconSm />
            </button>
            {tooltipText}
          </ZrtTooltip>
        )}
        {children}
        {error && (
          <ZrtFormError slot="error" id={`${id}-error`}>
            {error}
          </ZrtFormError>
        )}
      </ZrtInputContainer>
    </ZrtFormField>
  );
}

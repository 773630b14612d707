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

/**
 * "ai-default": the field has the recommended value. "active": the field has the focus.
 * "user-edited": the user has entered another value.
 */
export type Treatment = 'ai-default' | 'active' | 'user-edited';

/**
 * Follows whether a field has the recommended value. Call `leave` with its value when it loses the
 * focus.
 */
export function useRecommendationState(
  startsRecommended: boolean,
  isRecommended: (value: string) => boolean,
) {
  const [treatment, setTreatment] = useState<Treatment>(
    startsRecommended ? 'ai-default' : 'user-edited',
  );
  return {
    treatment,
    enter: () => setTreatment('active'),
    leave: (value: string) => setTreatment(isRecommended(value) ? 'ai-default' : 'user-edited'),
  };
}

export function useFieldId(prefix: string, given?: string): string {
  const own = useId();
  return given ?? `${prefix}${own}`;
}

export interface AiFieldProps {
  id: string;
  label: ReactNode;
  treatment: Treatment;
  /** The text that opens from the AI icon. Without it, there is no icon. */
  tooltipText?: ReactNode;
  error?: ReactNode;
  onFocus?(event: FocusEvent): void;
  onBlur?(event: FocusEvent): void;
  children: ReactNode;
}

/** The frame of all fields with a recommended value: its styles, the label and the AI icon. */
export function AiField({
  id,
  label,
  treatment,
  tooltipText,
  error,
  onFocus,
  onBlur,
  children,
}: AiFieldProps) {
  return (
    <ZrtFormField id={`formField-${id}`}>
      <ZrtInputContainer
        className={`quon-ai-field ${error ? 'invalid' : treatment}`}
        onFocus={onFocus}
        onBlur={onBlur}
      >
        <label slot="label" htmlFor={id} className="required">
          {label}
        </label>
        {tooltipText && (
          <ZrtTooltip slot="info">
            <button
              type="button"
              slot="trigger"
              className={`quon-ai-recommendation ${treatment}`}
              aria-label={text('show')}
            >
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

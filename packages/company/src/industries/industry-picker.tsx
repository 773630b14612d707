import { useController } from '@vandrel/framework/controller';
import { QelField } from '@vandrel/framework/kit/field';
import { QelProgressiveSelector } from '@vandrel/framework/kit/progressive-selector';
import type { Option } from '@vandrel/framework/kit/selector';
import { Pages } from '@vandrel/framework/pages';
import { uniqBy } from 'es-toolkit';
import type { FocusEvent } from 'react';
import { companyProfile, type IndustryType } from '../profile/profile';

interface IndustryOption extends Option {
  /** Left out of what was chosen before. */
  industry?: IndustryType;
}
const idOf = ({ classificationCode }: Pick<IndustryType, 'classificationCode'>) => classificationCode;
const optionOf = (industry: IndustryType): IndustryOption => ({
  id: idOf(industry),
  displayName: industry.name,
  // Where nobody can tell, whoever opens it finds out.
  hasChildren: industry.hasChildren ?? true,
  industry,
});
/** The service may name one several times. */
const industriesOf = (ask: (search: string) => ReturnType<typeof companyProfile.topIndustries>) =>
  new Pages<Option>(async ({ search }) => ({
    rows: uniqBy(await ask(search), ({ name }) => name).map(optionOf),
    hasMore: false,
  }));

export interface IndustryPickerProps {
  company: { caid: string };
  /** A key or a ready text. */
  label: string;
  required?: boolean;
  /** What to say to whoever sends the form without one. */
  error?: string;
  value: Pick<IndustryType, 'classificationCode' | 'name'> | undefined;
  onChange(industry: IndustryType): void;
}

/** Each industry holds narrower ones; any of them can be chosen, or be found by its name. */
export function IndustryPicker({ company: { caid }, label, required, error, value, onChange }: IndustryPickerProps) {
  const industries = useController(() =>
    industriesOf((name) => (name ? companyProfile.narrowerIndustries({ caid, name }) : companyProfile.topIndustries({ caid }))),
  );
  return (
    <div style={{ position: 'relative' }}>
      {/* By it the form knows that one is missing. Within the frame it would get a frame of its own. */}
      <input
        name="industry"
        required={required}
        value={value ? idOf(value) : ''}
        className="sr-only"
        aria-hidden
        tabIndex={-1}
        onChange={() => undefined}
        onFocus={focusNext}
      />
      <QelField name="industry" label={label} required={required} error={error}>
        {() => (
          <QelProgressiveSelector
            header={label}
            pages={industries}
            childPagesOf={({ industry }) =>
              industriesOf(() => companyProfile.narrowerIndustries({ caid, parent: industry.industryTypeId }))
            }
            value={value ? [{ id: idOf(value), displayName: value.name }] : []}
            onApply={([option]) => {
              const { industry } = (option ?? {}) as Partial<IndustryOption>;
              if (industry) onChange(industry);
            }}
          />
        )}
      </QelField>
    </div>
  );
}

const focusNext = ({ target }: FocusEvent) => target.parentElement!.querySelector<HTMLElement>('.qel-selector-field')?.focus();

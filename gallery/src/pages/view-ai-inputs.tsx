/*
 * Shows inputs for text, a choice and a time that can carry a recommended value with a reason for
 * it. The states cover values with a reason, inputs without one, and an error.
 */
import { AiInput, AiSelectInput, AiTimeInput } from '@vandrel/quon/view/ai-inputs';
import type { Page } from '../page';

/**
 * Shared by the hourly rate in the first and the last state.
 */
const why = 'People in this job in Chicago earn this much';
/**
 * The defaultValue below refers to the value here, not to the label, so B selects Every two weeks.
 */
const frequencies = [
  { value: 'W', label: 'Every week' },
  { value: 'B', label: 'Every two weeks' },
];

/**
 * The pattern for the hourly rate accepts digits and dots in any order, and also an empty text, so
 * that the field can be cleared.
 */
export const page: Page = {
  states: {
    'Recommended values': () => (
      <>
        <AiInput
          label="Hourly rate"
          aiRecommendedValue="24.50"
          tooltipText={why}
          valuePattern={/^[\d.]*$/}
        />
        <AiSelectInput
          label="Pay frequency"
          defaultValue="B"
          options={frequencies}
          tooltipText="Most bakeries pay so"
        />
        <AiTimeInput
          label="Start of work"
          aiRecommendedValue="05:30"
          tooltipText="From the last four weeks"
        />
      </>
    ),
    'Without a recommendation': () => (
      <>
        <AiInput label="Job title" showDollarSign={false} />
        <AiSelectInput label="Pay frequency" options={frequencies} />
        <AiTimeInput label="Start of work" aiRecommendedValue="05:30" providerName="Time clock" />
      </>
    ),
    'With an error': () => (
      <AiInput
        label="Hourly rate"
        aiRecommendedValue="3.00"
        tooltipText={why}
        error="Enter $15.00 or more."
      />
    ),
  },
};

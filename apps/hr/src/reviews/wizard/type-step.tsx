import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { observer } from 'mobx-react-lite';
import { reviewWizardAnalytics } from '../analytics/wizard-analytics';
import { kindWord } from '../analytics/words';
import type { ScheduleKind } from '../model/days';
import { StepForm } from './step-form';
import { useDraft } from './wizard';

const idPrefix = 'vandrel.app.humanresources';
const picker = `${idPrefix}.views.reviewTypeView.visualPicker`;

const kinds = [
  { value: 'custom', icon: 'quon-i-time-calendar-01', autoId: `${picker}.customSchedule` },
  { value: 'anniversary', icon: 'quon-i-shape-starshining-01', autoId: `${picker}.anniversary` },
  { value: 'newhire', icon: 'quon-i-people-people-01', autoId: `${picker}.newHire` },
] as const satisfies readonly { value: ScheduleKind; icon: string; autoId: string }[];

export const TypeStep = observer(function TypeStep() {
  const draft = useDraft();
  const choose = (kind: string) => {
    draft.setKind(kind as ScheduleKind);
    const { schedules, isCopy = false } = draft.review;
    reviewWizardAnalytics.chooseKind(kindWord(schedules.scheduleType), isCopy);
  };
  return (
    <StepForm
      step="type"
      title={`${idPrefix}.performanceReviews.type.title`}
      description={`${idPrefix}.performanceReviews.type.description`}
      autoIds={{
        card: `${idPrefix}.views.reviewTypeView`,
        title: `${idPrefix}.performanceReviews.wizardHeader.header.text`,
        description: `${idPrefix}.performanceReviews.wizardHeader.subHeader`,
      }}
    >
      <QelVisualPickerGroup
        name="scheduleTypes"
        label={`${idPrefix}.performanceReviews.type.title`}
        required
        value={draft.scheduleKind}
        options={kinds.map((kind) => ({
          ...kind,
          header: `reviews.kind.${kind.value}`,
          description: `reviews.kind.${kind.value}.text`,
        }))}
        onChange={choose}
      />
    </StepForm>
  );
});

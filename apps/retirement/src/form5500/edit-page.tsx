import { QelButton } from '@vandrel/framework/kit/button';
import { QelForm } from '@vandrel/framework/kit/form';
import { useText } from '@vandrel/framework/locale';
import { FailureBoundary } from '@vandrel/framework/screens';
import { Tracker } from '@vandrel/framework/tracking';
import { observer } from 'mobx-react-lite';
import { FindingsPanel } from './filing/findings-panel';
import { FormFailure } from './form-failure';
import type { FormPage } from './records';
import { SectionView } from './section-view';
import { isLeftOut } from './shown';
import type { Key } from './texts/en';
import { form5500FormId, useForm5500 } from './wizard';

/** One page of the return. Each section can be edited separately. */
export const EditPage = observer(function EditPage({ page }: { page: FormPage }) {
  const text = useText<Key>();
  const form = useForm5500();
  const nextPage = form.pages[form.pages.indexOf(page) + 1];
  const save = async () => {
    const isDone = await form.save();
    const faultyField = form.firstFault;
    if (!isDone && faultyField) document.getElementsByName(faultyField)[0]?.focus();
  };
  return (
    <>
      {form.statusOf(page) !== 'CONFIRMED' && <FindingsPanel />}
      {form.editId === undefined && <FormFailure />}
      <QelForm id={form5500FormId} isDirty={form.isDirty} saving={form.pendingSave} onSubmit={save}>
        {page.sections.every((section) => isLeftOut(form, section)) && (
          <p>{text('form5500.pageIsEmpty')}</p>
        )}
        {page.sections.map((section) => (
          <FailureBoundary
            key={section.sectionId}
            resetKey={section}
            onFailure={Tracker.errors.log}
          >
            <SectionView section={section} />
          </FailureBoundary>
        ))}
      </QelForm>
      <div className="form5500-foot">
        <QelButton text="form5500.allPages" onClick={() => void form.openReview()} />
        {nextPage && (
          <QelButton
            kind="primary"
            text={text('form5500.nextPage', nextPage.displayName)}
            onClick={() => void form.openPage(nextPage.pageId)}
          />
        )}
      </div>
    </>
  );
});

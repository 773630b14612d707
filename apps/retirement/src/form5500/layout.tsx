import './form5500.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { scrollerOf } from '@vandrel/framework/scroller';
import { QuonProgressIndicator } from '@vandrel/quon/react/progress-indicator';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { CarrierSelect } from './carrier-select';
import { EditPage } from './edit-page';
import { AttachStep } from './filing/attach-step';
import { SubmitStep } from './filing/submit-step';
import { form5500TestIds } from './ids';
import { isOfCarriers } from './questionnaire';
import { Review } from './review';
import type { Key } from './texts/en';
import { type Form5500, Form5500Context } from './wizard';

/** Shows an open return: the list of its pages, one page, or one of the last steps. */
export const Form5500Layout = observer(function Form5500Layout({ form }: { form: Form5500 }) {
  useController(() => ({ connect: () => void form.validate() }));
  const { mode, page } = form;
  const openView = `${mode} ${page?.pageId}`;
  const containerRef = useRef<HTMLDivElement>(null);
  const lastView = useRef(openView);
  useLayoutEffect(() => {
    if (lastView.current === openView) return;
    lastView.current = openView;
    scrollerOf(containerRef.current).scrollTo({ top: 0 });
    containerRef.current!.focus({ preventScroll: true });
  }, [openView]);
  return (
    <Form5500Context value={form}>
      <div ref={containerRef} tabIndex={-1} className="form5500">
        <Form5500Header form={form} />
        {mode === 'review' && <Review />}
        {mode === 'edit' && page && <EditPage key={page.pageId} page={page} />}
        {mode === 'attach' && <AttachStep />}
        {mode === 'submit' && <SubmitStep />}
      </div>
    </Form5500Context>
  );
});

const Form5500Header = observer(function Form5500Header({ form }: { form: Form5500 }) {
  const text = useText<Key>();
  const { mode, page, pages } = form;
  const subtitles = {
    review: undefined,
    edit: page?.displayName,
    attach: text('form5500.attachments'),
    submit: text('retirement.compliance.5500.progressBar.fileYourFormText'),
  };
  const subtitle = subtitles[mode];
  const statuses = pages.map((one) => form.statusOf(one));
  const completed = statuses.filter(
    (status) => status === 'COMPLETE' || status === 'CONFIRMED',
  ).length;
  const percent = pages.length > 0 ? Math.round((completed / pages.length) * 100) : 0;
  return (
    <header className="form5500-head">
      <p>{text('form5500.year', form.metadata.filingYear)}</p>
      {subtitle ? (
        <>
          <div>
            <QelButton
              kind="tertiary"
              icon="arrow-line-left"
              text="form5500.review"
              onClick={() => void form.openReview()}
            />
          </div>
          <h2 data-testid={form5500TestIds.HEADER.SUBTITLE}>{subtitle}</h2>
          {mode === 'edit' && page && isOfCarriers(page) && <CarrierSelect form={form} />}
        </>
      ) : (
        <>
          <h2>{text('form5500.review')}</h2>
          <QuonProgressIndicator stacked value={percent}>
            <span slot="label">
              {text('retirement.compliance.5500.progressBar.description', completed, pages.length)}
            </span>
          </QuonProgressIndicator>
        </>
      )}
    </header>
  );
});

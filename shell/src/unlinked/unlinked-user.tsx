import './unlinked-user.css';
import { companyIdPattern } from '@vandrel/company/user-access';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelReusableError } from '@vandrel/framework/kit/reusable-error';
import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { useText } from '@vandrel/framework/locale';
import { findScreen, useManifestUpdates } from '@vandrel/framework/manifests';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtFormField } from '@vandrel/zarnet/react/form-field';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { ZrtNotification } from '@vandrel/zarnet/react/notification';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { LogoutService } from '../session/logout';
import type { Key } from '../texts/en';
import type { UnlinkedKey } from './texts/en';
import {
  accessRequestMessageArea,
  requestForm,
  UnlinkedUserController,
} from './unlinked-user-controller';

/** This component is shown because a company may already have an employee record of the user. */
const verificationCard = 'CompanyVerificationCard';

export const UnlinkedUserComponent = observer(function UnlinkedUserComponent() {
  const text = useText<UnlinkedKey | Key>();
  const page = useController(() => new UnlinkedUserController());
  const main = useRef<HTMLElement>(null);
  useManifestUpdates();
  // Takes the focus, because the sign-in form is gone.
  useLayoutEffect(() => main.current?.focus(), []);
  return (
    <main ref={main} id="main-content" className="unlinked-user" tabIndex={-1}>
      <h1>{text('qel.core.unlinkedState.title')}</h1>
      <p>{text('qel.core.unlinkedState.intro')}</p>
      {page.isOnboarding && (
        <ZrtNotification data-variant="danger" role="alert">
          <svg zrt-glyph="" aria-hidden="true" slot="top-start">
            <use href="#zarnet-g-glyph-notification-exclamation-circle" />
          </svg>
          <strong slot="caption">
            {text('qel.core.unlinkedState.requestAccess.onboardingErrorTitle')}
          </strong>
          <div slot="description">
            {text('qel.core.unlinkedState.requestAccess.onboardingErrorMessage')}
          </div>
        </ZrtNotification>
      )}
      <QelReusableError id={accessRequestMessageArea}>
        <QelForm id={requestForm} onSubmit={page.submitClientAccessRequest}>
          <CompanyIdField page={page} />
          <ZrtFormField>
            <ZrtInputContainer>
              <label slot="label" htmlFor="request-message">
                {text('qel.core.unlinkedState.requestAccess.messageLabel')}
              </label>
              <textarea
                id="request-message"
                name="message"
                rows={3}
                value={page.message}
                onChange={({ target }) => page.setMessage(target.value)}
              />
            </ZrtInputContainer>
          </ZrtFormField>
          <footer>
            <ZrtButton
              data-variant="tertiary"
              onClick={() => void inject(LogoutService).requestLogout()}
            >
              {text('qel.landing.signOut')}
            </ZrtButton>
            <ZrtButton type="submit" data-variant="primary" aria-disabled={page.isSubmitting}>
              {text('qel.core.unlinkedState.requestAccess.submit')}
            </ZrtButton>
          </footer>
        </QelForm>
      </QelReusableError>
      {findScreen('components', verificationCard) && (
        <QelZrtLazyload component={verificationCard} />
      )}
    </main>
  );
});

const CompanyIdField = observer(function CompanyIdField({
  page,
}: {
  page: UnlinkedUserController;
}) {
  const text = useText<UnlinkedKey>();
  const isIncomplete = page.isTouched && !page.isComplete;
  const error =
    page.fieldError ??
    (isIncomplete && text('qel.core.unlinkedState.requestAccess.companyIdValidation'));
  const hint = text(
    page.isComplete
      ? 'qel.core.unlinkedState.companyVerification.verificationSuccess'
      : 'qel.core.unlinkedState.requestAccess.companyId.hint',
  );
  return (
    <ZrtFormField data-invalid={Boolean(error)}>
      <ZrtInputContainer>
        <label slot="label" htmlFor="company-id">
          {text('qel.core.unlinkedState.requestAccess.companyId')}
        </label>
        <ZrtTooltip slot="info">
          <ZrtButton
            slot="trigger"
            data-variant="compact-nobg"
            aria-label={text('qel.core.unlinkedState.requestAccess.companyId.help')}
          >
            <svg zrt-glyph="" aria-hidden="true">
              <use href="#zarnet-g-glyph-notification-info" />
            </svg>
          </ZrtButton>
          {text('qel.core.unlinkedState.requestAccess.companyId.tooltip')}
        </ZrtTooltip>
        <input
          id="company-id"
          name="companyId"
          inputMode="numeric"
          autoComplete="off"
          required
          pattern={companyIdPattern}
          value={page.companyId}
          aria-invalid={Boolean(error)}
          aria-describedby="company-id-note"
          onFocus={page.companyIdOnFocus}
          onChange={({ target }) => page.onCompanyIdInputChange(target.value)}
        />
      </ZrtInputContainer>
      <div slot="error" id="company-id-note">
        {error ? (
          <ZrtFormError alert={Boolean(page.fieldError)}>{error}</ZrtFormError>
        ) : (
          <small>{hint}</small>
        )}
      </div>
    </ZrtFormField>
  );
});

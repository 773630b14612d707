import './client-chooser.css';
import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import type { FormEvent } from 'react';
import { openAccessRequest } from '../own-drawers/openers';
import type { Key } from '../texts/en';
import { ClientChooserController, type ClientChooserOptions } from './client-chooser-controller';

/** The dialog in which the user selects one or several companies. It closes with a list of them. */
export const ClientChooser = observer(function ClientChooser(
  props: DialogProps<ClientChooserOptions, readonly ClientSelectionItem[]>,
) {
  const { data, hide, cancel } = props;
  const text = useText<Key>();
  const chooser = useController(() => new ClientChooserController(data));
  const { foundClients, otherPickedClients, pickedClients, state, input } = chooser;
  const message = () => {
    if (state === 'loading') return text('qel.core.loading');
    if (state === 'failed') return text('qel.landing.clientSearch.failed');
    if (foundClients.length > 0) return text('qel.landing.clientSearch.found', foundClients.length);
    return input.trim()
      ? text('qel.landing.clientSearch.nothing', input.trim())
      : text('qel.landing.clientSearch.hint');
  };
  /** Runs when the user presses Enter. */
  const submit = async (event: FormEvent) => {
    event.preventDefault();
    await chooser.search();
    if (chooser.onlyMatch) hide([chooser.onlyMatch]);
  };
  const askForAnother = () => {
    cancel();
    openAccessRequest();
  };
  const row = (client: ClientSelectionItem) => {
    const label = (
      <>
        <span>{client.getName()}</span>
        <small>{client.getDisplayId()}</small>
      </>
    );
    return (
      <li key={client.caid}>
        {data.multiple ? (
          <label>
            <input
              type="checkbox"
              checked={chooser.isPicked(client)}
              onChange={() => chooser.toggle(client)}
            />
            {label}
          </label>
        ) : (
          <button
            type="button"
            aria-current={chooser.isPicked(client) || undefined}
            onClick={() => hide([client])}
          >
            {label}
          </button>
        )}
      </li>
    );
  };
  return (
    <DialogFrame
      title={data.title ?? 'qel.landing.clientSearch.title'}
      actions={
        (data.multiple || data.canAskForAnother) && (
          <>
            {data.canAskForAnother && (
              <ZrtButton data-variant="tertiary" onClick={askForAnother}>
                {text('qel.landing.accessRequest')}
              </ZrtButton>
            )}
            {data.multiple && (
              <ZrtButton
                data-variant="primary"
                aria-disabled={pickedClients.length === 0}
                onClick={() => pickedClients.length > 0 && hide(pickedClients)}
              >
                {text('qel.landing.clientSearch.choose')}
              </ZrtButton>
            )}
          </>
        )
      }
    >
      {data.reason && <p>{text(data.reason)}</p>}
      <form className="client-chooser" onSubmit={submit}>
        <ZrtInputContainer>
          <label slot="label" htmlFor="client-chooser-input">
            {text('qel.landing.clientSearch.input')}
          </label>
          <input
            id="client-chooser-input"
            type="search"
            autoComplete="off"
            data-autofocus=""
            value={input}
            onChange={({ target }) => chooser.changeInput(target.value)}
          />
        </ZrtInputContainer>
        <p role="status">{message()}</p>
        {state === 'failed' && (
          <ZrtButton onClick={chooser.search}>{text('qel.landing.stage.retry')}</ZrtButton>
        )}
        <ul className="client-chooser-found" aria-busy={state === 'loading'}>
          {foundClients.map(row)}
        </ul>
        {otherPickedClients.length > 0 && (
          <>
            <p id="client-chooser-also">{text('qel.landing.clientSearch.alsoChosen')}</p>
            <ul className="client-chooser-also" aria-labelledby="client-chooser-also">
              {otherPickedClients.map(row)}
            </ul>
          </>
        )}
      </form>
    </DialogFrame>
  );
});

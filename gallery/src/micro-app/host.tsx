import type { Adapter } from '@vandrel/core/data';
import { FormManager } from '@vandrel/framework/forms';
import { ClientSelectionItem, type GlobalState } from '@vandrel/framework/global-state';
import { asChange } from '@vandrel/framework/hosted-component';
import { inject } from '@vandrel/framework/injector';
import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { addManifests, findScreen } from '@vandrel/framework/manifests';
import { answerLazyload } from '@vandrel/quon/answer-lazyload';
import { data } from '@vandrel/quon/data';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { useState } from 'react';
import { manifest } from './manifest';
import { createSandbox } from './sandbox';

answerLazyload(document, (id) => findScreen('components', id));

/** The sample services by the id of their worker. */
const sandboxes = new Map<string, Adapter>();
data.setAdapter('gallery', (request) => {
  const [, workerId] = /workers\/([^/]+)/.exec(request.url)!;
  const answer = sandboxes.get(workerId!)!;
  return answer(request);
});

const company = new ClientSelectionItem({
  displayId: 'JF01',
  displayName: 'Juniper & Finch Bakery',
  clientPlatforms: [{ platform: 'QEL-SSO', caid: 'c-100', clientId: '100' }],
  configurations: [],
  securityRoles: [],
});
const state: GlobalState = { clients: [company] };

/**
 * A page that hosts the application, as the portal does. It loads the application and asks before
 * it removes it.
 */
export function Host({
  workerId,
  failing = [],
}: {
  workerId: string;
  failing?: readonly string[];
}) {
  const [isOpen, setIsOpen] = useState(true);
  // Runs only once, before the application sends its first request.
  useState(() => {
    addManifests(manifest);
    sandboxes.set(workerId, createSandbox(failing));
  });
  const leave = () =>
    inject(FormManager)
      .mayLeave()
      .then(
        () => setIsOpen(false),
        () => undefined,
      );
  return (
    <div className="quon-layout-macro-col-one zrt-flex">
      {isOpen && (
        <QelZrtLazyload
          component="EmergencyContactApp"
          loadArguments={[asChange(state), { workerId }]}
        />
      )}
      <div>
        {isOpen ? (
          <ZrtButton onClick={() => void leave()}>Leave the page</ZrtButton>
        ) : (
          <ZrtButton onClick={() => setIsOpen(true)}>Come back</ZrtButton>
        )}
      </div>
    </div>
  );
}

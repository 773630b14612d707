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

const sandboxes = new Map<string, Adapter>();
data.setAdapter('gallery', (request) =>
  sandboxes.get(/workers\/([^/]+)/.exec(request.url)![1]!)!(request),
);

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
  const [isThere, setIsThere] = useState(true);
  useState(() => {
    addManifests(manifest);
    sandboxes.set(workerId, createSandbox(failing));
  });
  const leave = () =>
    inject(FormManager)
      .mayLeave()
      .then(
        () => setIsThere(false),
        () => undefined,
      );
  return (
    <div className="quon-layout-macro-col-one zrt-flex">
      {isThere && (
        <QelZrtLazyload
          component="EmergencyContactApp"
          loadArguments={[asChange(state), { workerId }]}
        />
      )}
      <div>
        <ZrtButton onClick={() => void (isThere ? leave() : setIsThere(true))}>
          {isThere ? 'Leave the page' : 'Come back'}
        </ZrtButton>
      </div>
    </div>
  );
}

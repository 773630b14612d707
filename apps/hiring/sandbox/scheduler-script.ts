/**
 * The script that the interview scheduler adds to the page, which defines a custom element. It
 * creates elements instead of markup, so that texts can't inject any.
 */
export const schedulerScript = `
(() => {
  const site = document.currentScript ? new URL('.', document.currentScript.src).href : '/sandbox/outside/scheduler/';
  const texts = {
    en: { open: 'Request interview', title: 'Invite to an interview', minutes: 'minutes', send: 'Send invitation', cancel: 'Cancel', failed: 'The invitation was not sent. Try again.' },
    es: { open: 'Pedir entrevista', title: 'Invitar a una entrevista', minutes: 'minutos', send: 'Enviar invitación', cancel: 'Cancelar', failed: 'La invitación no se envió. Inténtelo otra vez.' },
  };
  const add = (parent, kind, members) => parent.appendChild(Object.assign(document.createElement(kind), members));

  class SchedulerButton extends HTMLElement {
    static observedAttributes = ['embed-token'];

    connectedCallback() {
      if (this.shadowRoot) return;
      this.text = texts[document.documentElement.lang.startsWith('es') ? 'es' : 'en'];
      const root = this.attachShadow({ mode: 'open' });
      this.button = add(root, 'button', { type: 'button', textContent: this.text.open, onclick: () => this.open() });
      this.button.setAttribute('part', 'button');
      this.attributeChangedCallback();
    }
    attributeChangedCallback() {
      if (this.button) this.button.disabled = !this.getAttribute('embed-token');
    }

    open() {
      const { text } = this;
      const of = (name) => this.getAttribute(name) || '';
      const dialog = add(this.shadowRoot, 'dialog', { ariaLabel: text.title, style: 'max-width: 360px; padding: 24px; border: 1px solid #767676; border-radius: 8px; font: 16px/1.5 system-ui, sans-serif' });
      // The Escape key must not close the drawer below as well.
      dialog.onkeydown = (event) => event.stopPropagation();
      dialog.onclose = () => dialog.remove();
      add(dialog, 'h2', { textContent: text.title, style: 'margin: 0; font-size: 20px' });
      add(dialog, 'p', { textContent: of('recipient-name') + ' (' + of('recipient-email') + ')', style: 'overflow-wrap: anywhere' });
      add(dialog, 'p', { textContent: of('event-summary') + ', ' + of('event-duration-minutes') + ' ' + text.minutes });
      const said = add(dialog, 'p', { role: 'alert' });
      const style = 'margin-right: 8px; padding: 6px 12px; border: 1px solid #767676; border-radius: 4px; background: #fff; font: inherit';
      const send = add(dialog, 'button', { type: 'button', textContent: text.send, style });
      add(dialog, 'button', { type: 'button', textContent: text.cancel, style, onclick: () => dialog.close() });
      send.onclick = async () => {
        send.disabled = true;
        said.textContent = '';
        try {
          const answer = await fetch(site + 'meetings', {
            method: 'POST',
            body: JSON.stringify({
              token: of('embed-token'),
              email: of('recipient-email'),
              name: of('recipient-name'),
              summary: of('event-summary'),
              minutes: Number(of('event-duration-minutes')),
            }),
          });
          if (!answer.ok) throw new Error(answer.statusText);
          const detail = { scheduling_request: await answer.json() };
          dialog.close();
          this.dispatchEvent(new CustomEvent('cronofyschedulerrequestcreated', { bubbles: true, composed: true, detail }));
        } catch {
          said.textContent = text.failed;
          send.disabled = false;
        }
      };
      dialog.showModal();
    }
  }
  if (!customElements.get('cronofy-scheduler-button')) customElements.define('cronofy-scheduler-button', SchedulerButton);
})();
`;

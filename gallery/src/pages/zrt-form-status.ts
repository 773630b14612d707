/*
 * Prints the status of a form as it changes. The status element wraps the form, its change event
 * reaches the handler, and the handler writes the event's detail into the output beside the Reset
 * button.
 */
import '@vandrel/zarnet/button';
import '@vandrel/zarnet/form-field';
import '@vandrel/zarnet/form-status';
import '@vandrel/zarnet/input-container';
import { html } from 'lit';
import type { Page } from '../page';

const show = ({ target, detail }: HTMLElementEventMap['zrtEventFormStatusChange']) => {
  // Searches below the element that sent the event, so the output has to stay inside the status
  // element. JSON turns the detail object into readable text.
  (target as Element).querySelector('output')!.value = JSON.stringify(detail);
};

export const page: Page = {
  states: {
    'Around a form': () => html`
      <zrt-form-status @zrtEventFormStatusChange=${show}>
        <form class="zrt-layout-flexbox zrt-vertical zrt-flex">
          <zrt-form-field>
            <zrt-input-container>
              <label slot="label" for="nickname">Preferred name</label>
              <input id="nickname" name="nickname" value="Ada" />
            </zrt-input-container>
          </zrt-form-field>
          <div class="zrt-button-group"><output class="zrt-flex"></output><zrt-button type="reset">Reset</zrt-button></div>
        </form>
      </zrt-form-status>
    `,
  },
};

import { html, render } from 'lit';
import { expect, onTestFinished, test, vi } from 'vitest';
import '../step/step';
import './stepper';

const captions = ['Upload the payroll file', 'Select the employees', 'Review and send'];

test.each([
  { width: 1000, manual: false, named: 3 },
  { width: 460, manual: false, named: 1 },
  { width: 460, manual: true, named: 3 },
  { width: 440, manual: true, named: 1 },
])(
  'At a width of $width pixels (manual: $manual), the stepper shows the names of $named steps',
  async ({ width, manual, named }) => {
    const container = document.body.appendChild(document.createElement('div'));
    // Starts with the other layout, so that it has to change.
    container.style.width = named === 1 ? '1200px' : '200px';
    const steps = captions.map(
      (caption, index) =>
        html`<zrt-step status=${index === 1 ? 'active' : 'incomplete'}><b slot="caption">${caption}</b></zrt-step>`,
    );
    render(html`<zrt-stepper ?manual=${manual}>${steps}</zrt-stepper>`, container);
    await container.querySelector('zrt-stepper')!.updateComplete;
    container.style.width = `${width}px`;
    const visibleNames = () =>
      [...container.querySelectorAll('zrt-step')].filter(
        (step) => step.shadowRoot!.querySelector('[part=caption]')!.clientWidth > 1,
      );
    await expect.poll(visibleNames).toHaveLength(named);
  },
);

test('No part of the stepper is cut off when the text is enlarged', async () => {
  const container = document.body.appendChild(document.createElement('div'));
  container.style.width = '300px';
  render(
    html`<zrt-stepper>${captions.map((caption) => html`<zrt-step status="active"><b slot="caption">${caption}</b></zrt-step>`)}</zrt-stepper>`,
    container,
  );
  const stepper = container.querySelector('zrt-stepper')!;
  await stepper.updateComplete;
  document.documentElement.style.fontSize = '200%';
  onTestFinished(() => document.documentElement.removeAttribute('style'));
  await vi.waitFor(() => {
    expect(stepper.firstElementChild!.clientHeight).toBeGreaterThan(40);
    expect(stepper.scrollWidth).toBe(stepper.clientWidth);
  });
});

/**
 * The script that the benchmark service adds to the page. It creates elements instead of markup, so
 * that texts can't inject any.
 */
export const benchmarkScript = `
(() => {
  const texts = {
    en: { search: 'Search jobs', show: 'Show pay', waiting: 'One moment', pay: ['Half earn between', 'and', 'an hour. In the middle:'] },
    es: { search: 'Buscar empleos', show: 'Ver el pago', waiting: 'Un momento', pay: ['La mitad gana entre', 'y', 'por hora. En el medio:'] },
  };
  const name = window.VisierCompBenchmarksManager || 'visier';
  const calls = (window[name] && window[name].q) || [];
  const handlers = {};
  const views = new Set();
  let service, ceid, jobs = [], asked, refusal = '';

  const add = (parent, kind, members) => parent.appendChild(Object.assign(document.createElement(kind), members));
  const inDollars = (amount) => '$' + amount.toFixed(2);
  const isSpanish = () => document.documentElement.lang.startsWith('es');

  function draw(view) {
    const { search, list, said } = view;
    const text = texts[isSpanish() ? 'es' : 'en'];
    search.placeholder = search.ariaLabel = text.search;
    said.textContent = refusal;
    list.replaceChildren();
    for (const job of jobs.filter(({ jobName }) => jobName.toLowerCase().includes(search.value.trim().toLowerCase()))) {
      const row = add(list, 'li', { style: 'display: flex; flex-wrap: wrap; justify-content: space-between; gap: 4px 12px; padding: 8px 0' });
      add(row, 'strong', { textContent: job.jobName });
      row.append(' ');
      if (job.pay) {
        const [low, middle, high] = job.pay.map(inDollars);
        const [half, and, between] = text.pay;
        add(row, 'span', { textContent: [half, low, and, high, between, middle].join(' ') });
        continue;
      }
      const isAsked = asked === job.jobId;
      const button = add(row, 'button', { type: 'button', textContent: isAsked ? text.waiting : text.show, disabled: Boolean(asked) });
      button.ariaLabel = button.textContent + ': ' + job.jobName;
      button.onclick = () => ask(job);
    }
  }
  const drawAll = () => views.forEach(draw);

  function ask({ jobId, jobName }) {
    asked = jobId;
    refusal = '';
    drawAll();
    for (const handler of handlers.JOB_REQUESTED || []) handler({ jobId, jobName });
  }
  async function load() {
    const answer = await fetch(service + 'list?ceid=' + ceid + '&language=' + (isSpanish() ? 'es' : 'en'));
    jobs = await answer.json();
    drawAll();
  }
  const events = {
    async ALLOW_JOBS({ jobIds }) {
      await fetch(service + 'allowed?ceid=' + ceid, { method: 'POST', body: JSON.stringify({ jobIds }) });
      asked = undefined;
      await load();
    },
    DENY_JOBS({ message }) {
      asked = undefined;
      refusal = message;
      drawAll();
    },
  };
  const application = {
    render(host) {
      const root = add(host, 'div');
      const view = { search: add(root, 'input', { type: 'search' }), said: add(root, 'p', { role: 'alert' }), list: add(root, 'ul', { style: 'margin: 0; padding: 0' }) };
      view.search.oninput = () => draw(view);
      views.add(view);
      draw(view);
      return () => {
        views.delete(view);
        root.remove();
      };
    },
  };
  const actions = {
    async bootstrap({ visierUrl, idpUrl }, isReady) {
      service = visierUrl;
      ceid = (await (await fetch(idpUrl)).json()).ceid;
      await load();
      isReady(application);
    },
    on: (event, handler) => (handlers[event] = handlers[event] || new Set()).add(handler),
    off: (event, handler) => handlers[event] && handlers[event].delete(handler),
    trigger: (event, value) => events[event](value),
  };
  window[name] = (action, ...given) => actions[action](...given);
  for (const call of calls) window[name](...call);
})();
`;

import { createRoot } from 'react-dom/client';

// The least that a React page can be: what the portal's start is measured against.
createRoot(document.body).render(<h1>Ready</h1>);

// The language that somebody has chosen in the portal. Written for browsers that the portal itself no longer supports.
if (/(?:^|; )vandrel_lang=es(?:;|$)/.test(document.cookie)) document.documentElement.lang = 'es';

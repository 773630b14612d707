// Sets the language that the user has chosen in the portal. This script must also run in browsers
// that the portal doesn't support.
if (/(?:^|; )vandrel_lang=es(?:;|$)/.test(document.cookie)) document.documentElement.lang = 'es';

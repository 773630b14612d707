// Only browsers that know no modules run this; nothing else of the portal would run in them.
location.replace('/unsupported.html'.concat(/Windows/.test(navigator.userAgent) ? '?osFamily=WINDOWS' : ''));

// Only browsers that know no modules run this; nothing else of the portal would run in them.
location.replace('/unsupported.html?osFamily='.concat(osFamily()));

function osFamily() {
  return {
    iPhone: 'IOS',
    iPad: 'IPADOS',
    Android: 'ANDROID',
    Windows: 'WINDOWS',
    'Mac OS X': 'MAC_OS_X',
    '': '',
  }[(/iPhone|iPad|Android|Windows|Mac OS X/.exec(navigator.userAgent) || [''])[0]];
}

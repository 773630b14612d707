// Only browsers without support for modules run this script. The portal doesn't work in them.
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

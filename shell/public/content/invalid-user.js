// @ts-check
const button = /** @type {HTMLButtonElement} */ (document.getElementById('return-to-login'));

function handleReturnToLogin() {
  location.assign(button.dataset.loginUrl ?? '/');
}

button.addEventListener('click', handleReturnToLogin);

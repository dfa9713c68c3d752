// All services stand behind the one address that the page came from.
Object.assign(Deployment, {
  serviceHost: location.host + '/{service}',
  orderedHost: location.host + '/{service}/{ordercode}',
});

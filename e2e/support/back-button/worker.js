// The tests call this worker: tabs.goBack does what the browser's own button does.

// The finance cockpit is made by others. It comes after the page has mounted, which uses nothing of it.
window.PendroFinanceCockpit = { render: () => null }

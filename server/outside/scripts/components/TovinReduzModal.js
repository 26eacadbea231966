// The incoming-call modal is made by others. The page has a banner of its own and never shows this one.
window.TovinReduzModal = { render: () => null }

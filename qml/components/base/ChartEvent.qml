import QtScxml 5.15

// Occurs whenever one of the events reaches the kiosk's chart, or the chart that is set instead.
// The event "entered.X" waits in line like any other, so the chart may have left X again by then.
EventConnection {
    stateMachine: machine
}

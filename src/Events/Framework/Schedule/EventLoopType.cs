namespace Trillium.Events;

/// <summary>Unit of the lengths of seasons and pauses. None: there is a single season, as long as the event.</summary>
public enum EventLoopType { None, Hour, Day, Month }

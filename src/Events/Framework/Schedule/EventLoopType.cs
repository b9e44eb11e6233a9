namespace Trillium.Events;

/// <summary>The unit in which seasons and their pauses are counted. None: there is one season, as long as the event.</summary>
public enum EventLoopType { None, Hour, Day, Month }

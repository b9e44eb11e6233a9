namespace Trillium.Engine;

public enum FingerPhase { Hovering, Began, Held, Ended, Cancelled }

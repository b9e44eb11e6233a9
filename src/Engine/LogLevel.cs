namespace Trillium.Engine;

public enum LogLevel { Info, Warning, Error }

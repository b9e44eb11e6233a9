namespace Trillium.Engine;

public enum LogLevel { Info, Notice, Warning, Error }

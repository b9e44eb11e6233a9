namespace Trillium.Ports;

public enum Purchase { Obtained, Failed, Cancelled }

namespace Trillium.Ports;

public enum ConsentStatus { Unknown, NotRequired, Required, Obtained }

namespace Trillium.Ports;

public enum PurchaseResult { Obtained, Failed, Cancelled }

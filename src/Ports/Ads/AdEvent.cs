namespace Trillium.Ports;

public enum AdEvent { Loaded, LoadFailed, Displayed, DisplayFailed, Clicked, RevenuePaid, RewardReceived, Hidden }

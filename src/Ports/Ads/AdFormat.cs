namespace Trillium.Ports;

public enum AdFormat { Interstitial, Rewarded, Banner }

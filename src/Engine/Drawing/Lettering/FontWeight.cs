namespace Trillium.Engine;

public enum FontWeight { SemiBold, Bold, ExtraBold }

using Trillium.Engine;

namespace Trillium.Object3D;

public static class ExtraObjectTypeExtensions
{
    /// <summary>Reads a kind as it stands in settings and saved games; nothing, and a line in the log, for any other word.</summary>
    public static ExtraObjectType? Convert(string text)
    {
        switch (text)
        {
            case "LinkedObject" or "Linked" or "linked" or "0": return ExtraObjectType.LinkedObject;
            case "HiddenObject" or "Hidden" or "hidden" or "1": return ExtraObjectType.HiddenObject;
            default:
                Log.Warn($"ExtraObjectTypeExtensions convert:{text} failed");
                return null;
        }
    }

    /// <summary>The largest share of a level's pieces, in percent, that it may take.</summary>
    public static float LimitPercent(this ExtraObjectType kind) => kind == ExtraObjectType.LinkedObject ? 40 : 100;
}

using Trillium.Engine;

namespace Trillium.Object3D;

public static class ExtraObjectTypeExtensions
{
    /// <summary>Parses the name or number of an obstacle in the settings; null if it is unknown.</summary>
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

    /// <summary>Maximum percentage of a level's pieces with this obstacle.</summary>
    public static float LimitPercent(this ExtraObjectType kind) => kind == ExtraObjectType.LinkedObject ? 40 : 100;
}

using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>One of the places in which the game plays, over the whole canvas.</summary>
public class Backdrop(string scene) : Skin($"scenes/{scene}")
{
    /// <summary>Goes to another place.</summary>
    public string Scene { set => Picture = Picture.Find($"scenes/{value}"); }
}

using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>One kind of piece, found in its pack when it is first asked for.</summary>
/// <param name="pack">A folder of tiles.</param>
public sealed class SmartLoadingObject(string pack, int indexOfPack)
{
    Picture? picture;

    /// <summary>One that is known already.</summary>
    public SmartLoadingObject(string picture) : this("", 0) => this.picture = Picture.Find(picture);

    public bool NeedToPreload => picture is null;

    /// <summary>None where the pack has fewer.</summary>
    public Picture? GetGameObject() => picture ??= Picture.FindAll($"tiles/{pack}").ElementAtOrDefault(indexOfPack);
}

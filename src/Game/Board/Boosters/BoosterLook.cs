namespace Trillium.Board;

/// <summary>What the player sees of a booster.</summary>
/// <param name="Icon">Small picture, without a button.</param>
/// <param name="LargePicture">Detailed picture for large sizes.</param>
public sealed record BoosterLook(string Title, string Description, string Icon, string LargePicture, Func<BoosterAnimation> CreateAnimation);

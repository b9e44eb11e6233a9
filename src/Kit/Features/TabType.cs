namespace Trillium.Kit;

/// <summary>The pages of the home screen, from left to right.</summary>
public enum TabType
{
    Shop,
    Collection,
    Home,
    /// <summary>The player's team.</summary>
    Guild,
    LeaderBoard,
}

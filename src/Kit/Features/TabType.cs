namespace Trillium.Kit;

/// <summary>The pages of the home screen, from left to right.</summary>
public enum TabType
{
    Shop,
    Collection,
    Home,
    Guild,
    LeaderBoard,
}

namespace Trillium.SocialScreens;

/// <summary>What stands in a line of the team's chat.</summary>
enum ChatKind
{
    Others,
    Own,
    /// <summary>Somebody came or went.</summary>
    Notice,
    /// <summary>Somebody could use some help.</summary>
    Ask,
    /// <summary>Somebody has helped the player.</summary>
    Gift,
}

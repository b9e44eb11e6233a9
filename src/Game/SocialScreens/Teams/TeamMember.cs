namespace Trillium.SocialScreens;

/// <summary>A player in a team.</summary>
/// <param name="Place">Place among the members by level, counted from 1.</param>
public sealed record TeamMember(Person Person, int Place)
{
    public bool IsHead { get; init; }

    /// <summary>Number of gifts sent to other members.</summary>
    public int HelpCount { get; init; }

    public bool IsOwn => Person.Id == SocialAccountData.UserID;
}

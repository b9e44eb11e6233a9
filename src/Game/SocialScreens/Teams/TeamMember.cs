namespace Trillium.SocialScreens;

/// <summary>A player in a team.</summary>
/// <param name="Place">Among its members by their level, counted from 1.</param>
public sealed record TeamMember(Person Person, int Place)
{
    public bool IsHead { get; init; }

    /// <summary>How often they have helped others here.</summary>
    public int Help { get; init; }

    public bool IsOwn => Person.Id == SocialAccountData.UserID;
}

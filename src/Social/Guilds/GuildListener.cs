using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Events for the answers that <see cref="GuildManager"/> receives.</summary>
public sealed class GuildListener
{
    public static GuildListener I => Game.Current.Get(() => new GuildListener());

    public Action<Answer<IReadOnlyList<GuildInfo>>>? OnSearch { get; set; }
    /// <summary>Raised for a team that was requested by its id.</summary>
    public Action<Answer<GuildInfo>>? OnGetInfo { get; set; }
    /// <summary>Raised for the player's own team.</summary>
    public Action<Answer<GuildInfo>>? OnLoadInfo { get; set; }
    public Action<Answer<IReadOnlyList<GuildInfo>>>? OnLoadList { get; set; }

    /// <summary>Raised with the members' user documents.</summary>
    public Action<Answer<IReadOnlyList<Document>>>? OnLoadMembers { get; set; }
    /// <summary>Raised with the applications that the player's team has received.</summary>
    public Action<Answer<IReadOnlyList<GuildApplication>>>? OnLoadApplications { get; set; }
    /// <summary>Raised with the invitations that the player has received.</summary>
    public Action<Answer<IReadOnlyList<GuildApplication>>>? OnLoadInvitations { get; set; }

    public Action<Answer<Fields>>? OnCreate { get; set; }

    /// <summary>The field "success" is true if the player is a member now, and false if the team has to accept them first.</summary>
    public Action<Answer<Fields>>? OnSendApplication { get; set; }
    public Action<Answer<Fields>>? OnAcceptApplication { get; set; }
    public Action<Answer<Fields>>? OnDenyApplication { get; set; }
    public Action<Answer<Fields>>? OnSendInvitation { get; set; }
    public Action<Answer<Fields>>? OnAcceptInvitation { get; set; }
    public Action<Answer<Fields>>? OnDenyInvitation { get; set; }
    public Action<Answer<Fields>>? OnUpdateMemberRole { get; set; }
    public Action<Answer<Fields>>? OnUpdateMemberInfo { get; set; }
    public Action<Answer<Fields>>? OnUpdateInfo { get; set; }
    public Action<Answer<Fields>>? OnUpdateSharedData { get; set; }
    public Action<Answer<Fields>>? OnKickMember { get; set; }
    public Action<Answer<Fields>>? OnLeave { get; set; }
}

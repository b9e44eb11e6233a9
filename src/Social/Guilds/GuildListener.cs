using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Events for all answers about teams.</summary>
public sealed class GuildListener
{
    public static GuildListener I => Game.Current.Get(() => new GuildListener());

    public Action<Answer<IReadOnlyList<GuildInfo>>>? OnSearch { get; set; }
    public Action<Answer<GuildInfo>>? OnGetInfo { get; set; }
    public Action<Answer<GuildInfo>>? OnLoadInfo { get; set; }
    public Action<Answer<IReadOnlyList<GuildInfo>>>? OnLoadList { get; set; }

    /// <summary>Raised with the members' user documents.</summary>
    public Action<Answer<IReadOnlyList<Document>>>? OnLoadMembers { get; set; }
    public Action<Answer<IReadOnlyList<GuildApplication>>>? OnLoadApplications { get; set; }
    public Action<Answer<IReadOnlyList<GuildApplication>>>? OnLoadInvitations { get; set; }

    public Action<Answer<Fields>>? OnCreate { get; set; }

    /// <summary>"success" is true if the player is a member already.</summary>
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

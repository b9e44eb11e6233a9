namespace Trillium.Cloud;

/// <summary>Tells how active a team is.</summary>
sealed class TeamActivity
{
    /// <summary>How long players count as active after they were last seen, and how long as present.</summary>
    static readonly TimeSpan maxAbsence = TimeSpan.FromDays(14), maxIdleTime = TimeSpan.FromHours(2);

    readonly bool isFoundedByNeighbour, wasRecentlyActive, hasPresentPlayer;

    public TeamActivity(Store store, Fields guild)
    {
        var membersByIsNeighbour = Members.GetAll(guild).ToLookup(member => Ids.IsNeighbour(member.GetString("uid")));
        var players = membersByIsNeighbour[false].Select(player => (JoinedAt: player.GetTimestamp("joinedAt")?.Time,
            LastSeen: PlayerActivity.GetLastSeen(store, player.GetString("uid")))).ToList();
        var activePlayers = players.Where(player => player.LastSeen + maxAbsence > store.UtcNow).ToList();
        ActivePlayerCount = activePlayers.Count;
        ActiveMemberCount = membersByIsNeighbour[true].Count() + ActivePlayerCount;
        RegularPlayerCount = activePlayers.Count(player => player.JoinedAt + PlayerActivity.ActivityPeriod < store.UtcNow);
        LastSeen = players.Select(player => player.LastSeen).DefaultIfEmpty().Max();
        wasRecentlyActive = LastSeen + PlayerActivity.ActivityPeriod > store.UtcNow;
        hasPresentPlayer = LastSeen + maxIdleTime > store.UtcNow;
        // Earlier versions recorded no founder. Treat their teams as founded by neighbours.
        isFoundedByNeighbour = Ids.IsNeighbour(guild.GetString("founder", "n"));
        IsAbandoned = players.Count == 0 && !isFoundedByNeighbour;
    }

    /// <summary>Number of players, without neighbours, who were seen in the last 14 days.</summary>
    public int ActivePlayerCount { get; }

    /// <summary>Number of active players who joined the team more than three days ago.</summary>
    public int RegularPlayerCount { get; }

    /// <summary>Latest time at which any player of the team was active.</summary>
    public DateTimeOffset LastSeen { get; }

    /// <summary>Number of neighbours and active players.</summary>
    public int ActiveMemberCount { get; }

    /// <summary>Whether a player founded the team, but all players have left it.</summary>
    public bool IsAbandoned { get; }

    /// <summary>Whether the team is small and has active players, so that it should keep its neighbours.</summary>
    public bool NeedsNeighbours => ActivePlayerCount > 0 && ActiveMemberCount <= NeighbourSchedule.MinTeamSize;

    /// <summary>Whether a neighbour may move to another team, for example to keep a single player company.</summary>
    public bool CanSpareNeighbour(TeamActivity other) => (!isFoundedByNeighbour || ActiveMemberCount > NeighbourSchedule.MinTeamSize)
        && (!wasRecentlyActive || ActiveMemberCount - 1 > other.ActiveMemberCount || (other.ActiveMemberCount == 1 && !hasPresentPlayer));
}

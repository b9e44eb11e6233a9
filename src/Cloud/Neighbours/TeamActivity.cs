namespace Trillium.Cloud;

/// <summary>The members who keep a team alive: its neighbours and active players.</summary>
sealed class TeamActivity
{
    /// <summary>How long players count as active after their last request, and how long as present.</summary>
    static readonly TimeSpan maxAbsence = TimeSpan.FromDays(14), maxBreak = TimeSpan.FromHours(2);

    readonly bool isNeighbourTeam, hasRecentPlayer, hasPlayerHere;

    public TeamActivity(Store store, Fields guild)
    {
        var members = Members.GetAll(guild).ToLookup(member => Ids.IsNeighbour(member.GetString("uid")));
        var players = members[false].Select(player => (JoinedAt: player.GetTimestamp("joinedAt")?.Time,
            LastTime: PlayerActivity.GetLastTime(store, player.GetString("uid")))).ToList();
        var activePlayers = players.Where(player => player.LastTime + maxAbsence > store.UtcNow).ToList();
        Players = activePlayers.Count;
        Size = members[true].Count() + Players;
        Regulars = activePlayers.Count(player => player.JoinedAt + PlayerActivity.MinStay < store.UtcNow);
        LastTime = players.Select(player => player.LastTime).DefaultIfEmpty().Max();
        hasRecentPlayer = LastTime + PlayerActivity.MinStay > store.UtcNow;
        hasPlayerHere = LastTime + maxBreak > store.UtcNow;
        isNeighbourTeam = Ids.IsNeighbour(guild.GetString("founder", "n"));
    }

    /// <summary>Number of active players.</summary>
    public int Players { get; }

    /// <summary>Number of active players who joined some days ago.</summary>
    public int Regulars { get; }

    /// <summary>When one of its players was last here.</summary>
    public DateTimeOffset LastTime { get; }

    /// <summary>Number of neighbours and active players.</summary>
    public int Size { get; }

    /// <summary>Whether a player founded the team, and none is active any more.</summary>
    public bool IsAbandoned => Players == 0 && !isNeighbourTeam;

    /// <summary>Whether active players would have little company without the neighbours.</summary>
    public bool NeedsNeighbours => Players > 0 && Size <= NeighbourSchedule.MinTeamSize;

    /// <summary>Whether a neighbour may leave for another team. Teams founded by neighbours keep a minimum size, and teams whose players were here
    /// recently stay at least as large as the other one becomes. But a player who is here alone comes before those who have gone.</summary>
    public bool CanSpareNeighbour(TeamActivity other) => (!isNeighbourTeam || Size > NeighbourSchedule.MinTeamSize)
        && (!hasRecentPlayer || Size - 1 > other.Size || (other.Size == 1 && !hasPlayerHere));
}

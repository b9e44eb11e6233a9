namespace Trillium.Cloud;

/// <summary>One thing that a neighbour is going to do in a team.</summary>
sealed class Plan(Store store, CloudSettings settings, Fields fields)
{
    public string What => fields.Text("what");
    public Fields About => fields;
    public Store Store => store;
    public Random Random { get; } = Dice.Of(store);
    public Document Guild { get; } = store.Read(new(Collections.Guild, fields.Text("guild")));

    public IEnumerable<Fields> Members => Guilds.Members(Guild.Fields);

    public bool IsLateBy(TimeSpan time) => fields.Stamp("at") is { } at && at.Date + time < store.Date;

    /// <summary>The neighbours in the team, in a new order each time.</summary>
    public List<Caller> Neighbours =>
        Members.Select(member => member.Text("uid")).Where(Cloud.Neighbours.IsOne).OrderBy(_ => Random.Next()).Select(As).ToList();

    public Caller As(string id) => new(store, settings, id);
}

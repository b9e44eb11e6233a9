namespace Trillium.Engine;

/// <summary>One thing in the tree. What it does it may do for its parent: <c>new Image("sun") { Children = [new Wobble()] }</c>.</summary>
public class Node(string name = "")
{
    readonly List<Node> children = [];
    Scope? scope;
    Stage stage;
    bool active = true;
    bool enabled;

    enum Stage : byte { New, Created, Started, Broken }

    /// <summary>For finding it, and for the log; its type's name unless given.</summary>
    public string Name { get => field.Length > 0 ? field : GetType().Name; set; } = name;

    public Node? Parent { get; private set; }

    /// <summary>In drawing order, the last on top.</summary>
    public IReadOnlyList<Node> Children
    {
        get => children;
        init
        {
            foreach (var child in value) Add(child);
        }
    }

    /// <summary>The game whose living tree it stands in, or last stood in.</summary>
    public Game Game { get => field ??= Game.Current; private set; }

    /// <summary>False once it is destroyed. Lists that keep nodes ask this, for a node does not leave them by itself.</summary>
    public bool IsAlive { get; private set; } = true;

    /// <summary>Its own switch; see <see cref="IsActive"/>.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value) return;
            active = value;
            if (value && Parent is { IsActive: true }) Activate();
            else if (!value) Deactivate();
        }
    }

    /// <summary>Whether it lives: it and all above it are switched on and stand in the game's tree.
    /// Only then is it drawn, touched and stepped.</summary>
    public bool IsActive { get; private set; }

    /// <summary>Owns its tweens and delayed calls until it is destroyed, and its routines until it is switched off.</summary>
    public Scope Scope => scope ??= NewScope();

    /// <summary>Adds a child in front of the others. A child that stood elsewhere keeps its place on the screen if asked to.</summary>
    public T Add<T>(T child, bool keepPlace = false) where T : Node
    {
        Insert(children.Count, child, keepPlace);
        return child;
    }

    public void Insert(int index, Node child, bool keepPlace = false)
    {
        for (var above = this; above is not null; above = above.Parent)
            if (above == child) throw new InvalidOperationException($"{child.Name} cannot stand below itself");
        if (!child.IsAlive) throw new InvalidOperationException($"{child.Name} was destroyed and cannot stand below {Name}");

        var place = keepPlace ? child as Visual : null;
        var before = place?.Place ?? default;
        if (!IsActive) child.Deactivate();
        child.Parent?.children.Remove(child);
        child.Parent = this;
        children.Insert(Math.Min(index, children.Count), child);
        child.PlaceChanged();
        place?.Place = before;
        if (child.IsActive) Game.TreeChanged();
        else if (IsActive && child.Active) child.Activate();
    }

    /// <summary>Takes it out of its parent; it lives on, switched off, and can be added again.</summary>
    public void Leave()
    {
        if (Parent is not { } old) return;
        old.children.Remove(this);
        Parent = null;
        Deactivate();
        PlaceChanged();
    }

    public void BringToFront() => Move(Parent?.children.Count - 1 ?? 0);

    public void SendToBack() => Move(0);

    /// <summary>The first of this type, itself or below, switched off or not.</summary>
    public T? Find<T>(string? called = null) where T : class
    {
        if (this is T found && (called is null || Name == called)) return found;
        foreach (var child in children)
            if (child.Find<T>(called) is { } below) return below;
        return null;
    }

    /// <summary>All of this type, itself and below, in drawing order.</summary>
    public IReadOnlyList<T> FindAll<T>() where T : class
    {
        var found = new List<T>();
        AddTo(found);
        return found;
    }

    /// <summary>The nearest of this type above.</summary>
    public T? Above<T>() where T : class
    {
        for (var above = Parent; above is not null; above = above.Parent)
            if (above is T found) return found;
        return null;
    }

    /// <summary>Ends it and all below it at the end of the frame, or of the frame in which this many seconds have passed.</summary>
    public void Destroy(float delay = 0)
    {
        if (!IsAlive) return;
        if (delay > 0) Scope.After(delay, () => Destroy());
        else Game.DestroyLater(this);
    }

    /// <summary>Makes room for new children: those it has are out of sight at once.</summary>
    public void DestroyChildren()
    {
        foreach (var child in children.ToArray())
        {
            child.Active = false;
            child.Destroy();
        }
    }

    /// <summary>Runs steps that end when this node is switched off or destroyed.</summary>
    public Routine Run(IEnumerator<Wait> steps) => Scope.Run(steps);

    /// <summary>Once, inside the call that first brings it to life.</summary>
    protected virtual void OnCreate() { }
    /// <summary>Each time it comes to life.</summary>
    protected virtual void OnEnable() { }
    /// <summary>Once, before its first frame; everything created with it is there.</summary>
    protected virtual void OnStart() { }
    protected virtual void OnFrame() => HasFrames = false;
    protected virtual void OnDisable() { }
    protected virtual void OnDestroy() { }

    /// <summary>Whether it has something to do in each frame. <see cref="OnFrame"/> as it stands here says no.</summary>
    internal bool HasFrames { get; private set; } = true;

    /// <summary>Whether the game has listed it since it came to life: before that it takes no part in a frame.</summary>
    internal bool IsListed { get; set; }

    /// <summary>Known once it lives: to look at each node's type anew would take half of the way through the tree.</summary>
    internal bool IsCanvasOrLayout { get; private set; }

    /// <summary>For what goes through them in each frame: a loop over <see cref="Children"/> asks for memory every time.</summary>
    internal List<Node> ChildList => children;

    /// <summary>What it is a handed-out copy of.</summary>
    internal object? Template { get; set; }

    /// <summary>Something above it moved, or it moved itself: what it knows of its place on the screen is out of date.</summary>
    internal virtual void PlaceChanged()
    {
        foreach (var child in children) child.PlaceChanged();
    }

    internal void Start()
    {
        if (!IsActive || stage != Stage.Created) return;
        stage = Stage.Started;
        Call(OnStart);
    }

    internal void Frame()
    {
        if (!IsListed || stage != Stage.Started) return;
        try
        {
            OnFrame();
        }
        catch (Exception error)
        {
            Break(error);
        }
    }

    internal void DestroyNow()
    {
        if (!IsAlive) return;
        Leave();
        // A root has no parent to leave.
        Deactivate();
        End();
    }

    /// <summary>Makes it and all below it live: first every creation, then every "enabled".</summary>
    internal void Activate()
    {
        var activated = new List<Node>();
        Create(activated);
        foreach (var node in activated)
        {
            if (!node.IsActive || node.enabled) continue;
            node.enabled = true;
            node.Call(node.OnEnable);
            if (node.stage == Stage.Created) Game.StartLater(node);
        }
        Game.TreeChanged();
    }

    void Create(List<Node> activated)
    {
        IsActive = true;
        Game = Game.Current;
        activated.Add(this);
        if (stage == Stage.New)
        {
            stage = Stage.Created;
            IsCanvasOrLayout = this is Canvas or LayoutBox;
            Call(OnCreate);
        }
        // What is called may move children about or take them away, here and below.
        foreach (var child in children.ToArray())
            if (IsActive && child.Parent == this && child is { active: true, IsActive: false }) child.Create(activated);
    }

    void Deactivate()
    {
        if (!IsActive) return;
        IsActive = IsListed = false;
        foreach (var child in children.ToArray().Reverse())
            if (child.Parent == this) child.Deactivate();
        if (enabled)
        {
            enabled = false;
            Call(OnDisable);
        }
        scope?.CancelRoutines();
    }

    void End()
    {
        foreach (var child in children.ToArray().Reverse())
            if (child.Parent == this) child.End();
        if (stage != Stage.New) Call(OnDestroy);
        IsAlive = false;
        scope?.Cancel();
    }

    void AddTo<T>(List<T> found) where T : class
    {
        if (this is T itself) found.Add(itself);
        foreach (var child in children) child.AddTo(found);
    }

    void Move(int index)
    {
        if (Parent is not { } parent) return;
        parent.children.Remove(this);
        parent.children.Insert(index, this);
        if (IsActive) Game.TreeChanged();
    }

    Scope NewScope()
    {
        var made = new Scope(Name) { Game = Game };
        if (!IsAlive) made.Cancel();
        return made;
    }

    void Call(Action step)
    {
        try
        {
            step();
        }
        catch (Exception error)
        {
            Break(error);
        }
    }

    /// <summary>A node that throws gets no further frames; its picture stays, and so does the rest of the game.</summary>
    internal void Break(Exception error)
    {
        stage = Stage.Broken;
        Log.Error($"{Name} stopped: {error}");
    }
}

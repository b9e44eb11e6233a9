namespace Trillium.Engine;

/// <summary>A node of the game's tree. It can add behaviour to its parent: <c>new Image("sun") { Children = [new Wobble()] }</c>.</summary>
public class Node(string name = "")
{
    readonly List<Node> children = [];
    Scope? scope;
    Stage stage;
    bool active = true;
    bool isOnEnableCalled;

    enum Stage : byte { New, Created, Started, Failed }

    /// <summary>Identifies the node in searches and in the log. By default the name of its type.</summary>
    public string Name { get => field.Length > 0 ? field : GetType().Name; set; } = name;

    public Node? Parent { get; private set; }

    /// <summary>Usually drawn in this order: the last one is on top.</summary>
    public IReadOnlyList<Node> Children
    {
        get => children;
        init
        {
            foreach (var child in value) Add(child);
        }
    }

    /// <summary>The game in whose tree it is active, or was last active. Before that, the current game.</summary>
    public Game Game { get => field ??= Game.Current; private set; }

    /// <summary>False after it has been destroyed.</summary>
    public bool IsAlive { get; private set; } = true;

    /// <summary>Whether this node itself is switched on. See <see cref="IsActive"/>.</summary>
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

    /// <summary>Whether it and all its parents are switched on and in the game's tree.</summary>
    public bool IsActive { get; private set; }

    /// <summary>Runs tweens and delayed calls until this node is destroyed, and routines until it is deactivated.</summary>
    public Scope Scope => scope ??= CreateScope();

    /// <summary>Adds a child above the others. With <paramref name="keepTransform"/>, it keeps its position, size and angle on the screen.</summary>
    public T Add<T>(T child, bool keepTransform = false) where T : Node
    {
        Insert(children.Count, child, keepTransform);
        return child;
    }

    public void Insert(int index, Node child, bool keepTransform = false)
    {
        for (var ancestor = this; ancestor is not null; ancestor = ancestor.Parent)
            if (ancestor == child) throw new InvalidOperationException($"{child.Name} cannot be added to itself or its children");
        if (!child.IsAlive) throw new InvalidOperationException($"{child.Name} was destroyed and cannot be added to {Name}");

        var visual = keepTransform ? child as Visual : null;
        var transform = visual?.CanvasTransform ?? default;
        if (!IsActive) child.Deactivate();
        child.Parent?.children.Remove(child);
        child.Parent = this;
        children.Insert(Math.Min(index, children.Count), child);
        child.InvalidateTransform();
        visual?.CanvasTransform = transform;
        if (child.IsActive) Game.OnTreeChanged();
        else if (IsActive && child.Active) child.Activate();
    }

    /// <summary>Removes it from its parent and deactivates it. It can be added again.</summary>
    public void RemoveFromParent()
    {
        if (Parent is not { } parent) return;
        parent.children.Remove(this);
        Parent = null;
        Deactivate();
        InvalidateTransform();
    }

    public void BringToFront() => Move(Parent?.children.Count - 1 ?? 0);

    public void SendToBack() => Move(0);

    /// <summary>Returns the first node of this type and, if given, this name: this node or one below it, active or not. Null if there is
    /// none.</summary>
    public T? Find<T>(string? name = null) where T : class
    {
        if (this is T found && (name is null || Name == name)) return found;
        foreach (var child in children)
            if (child.Find<T>(name) is { } descendant) return descendant;
        return null;
    }

    /// <summary>Returns all nodes of this type in tree order, including this one.</summary>
    public IReadOnlyList<T> FindAll<T>() where T : class
    {
        var found = new List<T>();
        AddMatchesTo(found);
        return found;
    }

    /// <summary>Returns the nearest parent of this type, or null.</summary>
    public T? FindParent<T>() where T : class
    {
        for (var parent = Parent; parent is not null; parent = parent.Parent)
            if (parent is T found) return found;
        return null;
    }

    /// <summary>Destroys it and its children at the end of the frame, after a delay in seconds.</summary>
    public void Destroy(float delay = 0)
    {
        if (!IsAlive) return;
        if (delay > 0) Scope.After(delay, () => Destroy());
        else Game.DestroyLater(this);
    }

    /// <summary>Deactivates all children immediately, and destroys them at the end of the frame.</summary>
    public void DestroyChildren()
    {
        foreach (var child in children.ToArray())
        {
            child.Active = false;
            child.Destroy();
        }
    }

    /// <summary>Runs a routine that is cancelled when this node is deactivated or destroyed.</summary>
    public Routine Run(IEnumerator<Wait> steps) => Scope.Run(steps);

    /// <summary>Called once, when it is activated for the first time.</summary>
    protected virtual void OnCreate() { }
    /// <summary>Called each time it is activated.</summary>
    protected virtual void OnEnable() { }
    /// <summary>Called once, before the first <see cref="OnFrame"/>, when all nodes created with it exist.</summary>
    protected virtual void OnStart() { }
    /// <summary>Called in each frame while the node is active.</summary>
    protected virtual void OnFrame() => HasOnFrame = false;
    protected virtual void OnDisable() { }
    protected virtual void OnDestroy() { }

    /// <summary>Whether <see cref="OnFrame"/> has to be called. The default method sets this to false.</summary>
    internal bool HasOnFrame { get; private set; } = true;

    /// <summary>Whether it has stayed active since the game last updated its lists of nodes.</summary>
    internal bool IsListed { get; set; }

    /// <summary>Set on first activation, because type checks in every frame would be slow.</summary>
    internal bool IsCanvasOrLayout { get; private set; }

    /// <summary>Use it in loops that run in every frame: a loop over <see cref="Children"/> allocates memory.</summary>
    internal List<Node> ChildList => children;

    /// <summary>The template from which a <see cref="Pool"/> created it. Null for other nodes.</summary>
    internal object? Template { get; set; }

    /// <summary>Discards the cached positions of this node and its children.</summary>
    internal virtual void InvalidateTransform()
    {
        foreach (var child in children) child.InvalidateTransform();
    }

    internal void Start()
    {
        if (!IsActive || stage != Stage.Created) return;
        stage = Stage.Started;
        Call(OnStart);
    }

    internal void RunFrame()
    {
        if (!IsListed || stage != Stage.Started) return;
        try
        {
            OnFrame();
        }
        catch (Exception error)
        {
            Fail(error);
        }
    }

    internal void DestroyNow()
    {
        if (!IsAlive) return;
        RemoveFromParent();
        // Removing a root does not deactivate it, because it has no parent.
        Deactivate();
        FinishDestruction();
    }

    /// <summary>Activates it and the nodes below it that are switched on: first calls <see cref="OnCreate"/> for the new ones, then
    /// <see cref="OnEnable"/> for all.</summary>
    internal void Activate()
    {
        var activated = new List<Node>();
        BeginActivation(activated);
        foreach (var node in activated)
        {
            if (!node.IsActive || node.isOnEnableCalled) continue;
            node.isOnEnableCalled = true;
            node.Call(node.OnEnable);
            if (node.stage == Stage.Created) Game.StartLater(node);
        }
        Game.OnTreeChanged();
    }

    void BeginActivation(List<Node> activated)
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
        // Loop over a copy: the methods called here may move or remove children.
        foreach (var child in children.ToArray())
            if (IsActive && child.Parent == this && child is { active: true, IsActive: false }) child.BeginActivation(activated);
    }

    void Deactivate()
    {
        if (!IsActive) return;
        IsActive = IsListed = false;
        foreach (var child in children.ToArray().Reverse())
            if (child.Parent == this) child.Deactivate();
        if (isOnEnableCalled)
        {
            isOnEnableCalled = false;
            Call(OnDisable);
        }
        scope?.CancelRoutines();
    }

    void FinishDestruction()
    {
        foreach (var child in children.ToArray().Reverse())
            if (child.Parent == this) child.FinishDestruction();
        if (stage != Stage.New) Call(OnDestroy);
        IsAlive = false;
        scope?.Cancel();
    }

    void AddMatchesTo<T>(List<T> found) where T : class
    {
        if (this is T itself) found.Add(itself);
        foreach (var child in children) child.AddMatchesTo(found);
    }

    void Move(int index)
    {
        if (Parent is not { } parent) return;
        parent.children.Remove(this);
        parent.children.Insert(index, this);
        if (IsActive) Game.OnTreeChanged();
    }

    Scope CreateScope()
    {
        var result = new Scope(Name) { Game = Game };
        if (!IsAlive) result.Cancel();
        return result;
    }

    void Call(Action method)
    {
        try
        {
            method();
        }
        catch (Exception error)
        {
            Fail(error);
        }
    }

    /// <summary>Logs an exception thrown by this node. <see cref="OnFrame"/> is no longer called.</summary>
    internal void Fail(Exception error)
    {
        stage = Stage.Failed;
        Log.Error($"{Name} stopped: {error}");
    }
}

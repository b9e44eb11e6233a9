using System.Collections.Concurrent;
using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Runs the node tree, and finds services by their type. Needs no window.</summary>
public sealed class Game
{
    [ThreadStatic] static Game? current;

    readonly ConcurrentQueue<Action> callbacks = new();
    readonly Dictionary<Type, object> services = [];
    readonly CanvasRenderer renderer = new();
    readonly List<Node> nodesToStart = [];
    readonly List<Node> nodesToDestroy = [];
    readonly List<Node> nodesWithOnFrame = [];
    readonly List<LayoutBox> layoutBoxes = [];
    readonly FrameInput noInput = new();
    bool isTreeChanged = true;
    Node? sceneRoot;
    Game? nestedGame;
    bool isNestedGameEnding;
    bool needsFullFrameRate;
    SceneLoad? sceneLoad;
    Func<Game>? buildSuccessor;

    public Game()
    {
        current = this;
        Pointers = new(renderer);
        Scope = new("Game");
        Root = new("Root");
        Persistent = new("Lasting");
        Root.Activate();
        Root.Add(Persistent);
    }

    /// <summary>The game of this thread. Static accessors of services, such as <see cref="Storage.I"/>, use it.</summary>
    public static Game Current
    {
        get => current
            ?? throw new InvalidOperationException("There is no game on this thread: create one, or read Game.Current before leaving its thread");
        internal set => current = value;
    }

    public Clock Clock { get; } = new();
    public Tweens Tweens { get; } = new();
    /// <summary>The date and monotonic time: those of the device, unless another clock is set, as in tests.</summary>
    public TimeProvider Time { get; set; } = new DeviceClock();
    public Random Random { get; set; } = new();
    public Pointers Pointers { get; }
    public FrameInput FrameInput { get; private set; } = new();
    /// <summary>For routines, tweens and delayed calls that may run until the game ends.</summary>
    public Scope Scope { get; }
    public Node Root { get; }
    /// <summary>Parent of the nodes that stay when the scene changes.</summary>
    public Node Persistent { get; }
    internal Routines Routines { get; } = new();

    /// <summary>The control below the mouse, in the nested game if there is one.</summary>
    public Control? Hovered => nestedGame is null ? Pointers.Hovered : nestedGame.Hovered;

    /// <summary>Whether anything needs the full frame rate, such as a loading scene or a tween that will end.</summary>
    internal bool IsBusy => nestedGame?.IsBusy ?? (needsFullFrameRate || Tweens.IsBusy || sceneLoad is { IsDone: false, Error: null });

    /// <summary>Receives the keys of each frame before the game does, such as the text field being edited.</summary>
    public IKeyHandler? Focus { get; set; }

    /// <summary>Whether the back key (Escape) was pressed in this frame and not handled by the <see cref="Focus"/>.</summary>
    public bool IsBackPressed { get; private set; }

    /// <summary>The game built by <see cref="ReplaceWith"/>, or null. Once it exists, step it instead of this one.</summary>
    public Game? Successor { get; private set; }

    /// <summary>Raised with true when the game is minimized, covered by a full-screen ad or closed, and with false when it continues.</summary>
    public event Action<bool>? Paused;

    /// <summary>Runs one frame, and draws it if there is a painter.</summary>
    public void Step(double seconds, FrameInput? input = null, Painter? painter = null)
    {
        var previousGame = current;
        current = this;
        try
        {
            if (nestedGame is null) RunFrame(seconds, input ?? noInput);
            else nestedGame.Step(seconds, input);
            if (isNestedGameEnding) EndNestedGame();
            if (painter is not null) Draw(painter);
            DestroyNodes();
            if (buildSuccessor is not null) SwitchToSuccessor();
        }
        finally
        {
            current = previousGame == this && Successor is not null ? Successor : previousGame;
        }
    }

    /// <summary>Runs the callback on the main thread, at the start of a later frame. Can be called from any thread.</summary>
    public void Post(Action callback) => callbacks.Enqueue(callback);

    /// <summary>Raises <see cref="Paused"/>, in the nested game if there is one.</summary>
    public void RaisePaused(bool isPaused)
    {
        if (nestedGame is not null)
        {
            // While a nested game runs, this one is already paused.
            nestedGame.RaisePaused(isPaused);
            return;
        }
        // Fingers may have been released during the pause.
        if (!isPaused) Pointers.CancelTouches();
        SafeCall.Raise("A handler of Paused", Paused, handler => handler(isPaused));
    }

    /// <summary>Call it when the window is closed. Ends a nested game and raises <see cref="Paused"/>, so that everything is saved.</summary>
    public void Close()
    {
        Resume();
        // The nested game ends with the first frame. Callbacks that it has posted to this game run in the second.
        Step(0);
        Step(0);
        RaisePaused(true);
    }

    /// <summary>Ends this game after the current frame, then builds its <see cref="Successor"/>.</summary>
    public void ReplaceWith(Func<Game> build) => buildSuccessor = build;

    /// <summary>Pauses this game and returns a nested one, for a full-screen ad. Create the ad's nodes in a callback passed to the nested game's
    /// <see cref="Post"/>, so that they belong to that game.</summary>
    public Game Suspend()
    {
        if (nestedGame is not null) return nestedGame;
        RaisePaused(true);
        nestedGame = new Game { Time = Time, Random = Random };
        nestedGame.Pointers.ContinueFrom(Pointers);
        foreach (var (type, service) in services) nestedGame.services.Add(type, service);
        // Save changes even if the nested game never ends.
        nestedGame.Paused += isPaused =>
        {
            if (isPaused) Find<Storage>()?.Save();
        };
        current = this;
        return nestedGame;
    }

    /// <summary>Ends the nested game after its current frame.</summary>
    public void Resume() => isNestedGameEnding = nestedGame is not null;

    /// <summary>Prepares a scene, then replaces the current one with it. If <paramref name="isHeld"/>, the current scene stays until
    /// <see cref="SceneLoad.IsHeld"/> is set to false.</summary>
    public SceneLoad Load(Scene next, bool isHeld = false)
    {
        sceneLoad = new() { IsHeld = isHeld };
        Scope.Run(sceneLoad.Run(next, Show), next.Name);
        return sceneLoad;
    }

    /// <summary>Registers a service under the type argument. To find it by an interface, too, register it again under the interface.</summary>
    public T Register<T>(T service) where T : class
    {
        services[typeof(T)] = service;
        return service;
    }

    /// <summary>Returns the service registered under this type, or else the first active node of this type. Null if there is none.</summary>
    public T? Find<T>() where T : class
    {
        if (services.TryGetValue(typeof(T), out var service) && service is not Node { IsAlive: false }) return (T)service;
        return FindActive<T>(Root);
    }

    public T Get<T>() where T : class => Find<T>() ?? throw new InvalidOperationException($"No {typeof(T).Name} is registered");

    /// <summary>Returns the service of this type. Creates it if there is none.</summary>
    public T Get<T>(Func<T> create) where T : class => Find<T>() ?? Register(create());

    /// <summary>Call it in each frame while something moves fast without a tween.</summary>
    internal void KeepFullFrameRate() => needsFullFrameRate = true;

    /// <summary>Call it when the lists of nodes are outdated, for example because a node was activated.</summary>
    internal void OnTreeChanged() => isTreeChanged = true;
    internal void StartLater(Node node) => nodesToStart.Add(node);
    internal void DestroyLater(Node node) => nodesToDestroy.Add(node);

    void Show(Node next)
    {
        sceneRoot?.Destroy();
        Root.Insert(0, sceneRoot = next);
    }

    void RunFrame(double seconds, FrameInput input)
    {
        Clock.Tick(seconds);
        needsFullFrameRate = false;
        for (var remaining = callbacks.Count; remaining > 0 && callbacks.TryDequeue(out var callback); remaining--)
            SafeCall.Try("A posted callback", callback);
        HandleInput(input);
        StartNodes();
        if (isTreeChanged) UpdateNodeLists();
        for (var i = 0; i < nodesWithOnFrame.Count; i++) nodesWithOnFrame[i].RunFrame();
        Routines.Step(isFrameEnd: false);
        Tweens.Step(Clock);
        // Nodes created meanwhile take their initial state before they are drawn for the first time.
        StartNodes();
        if (isTreeChanged) UpdateNodeLists();
        Arrange();
        Routines.Step(isFrameEnd: true);
    }

    void SwitchToSuccessor()
    {
        Scope.Cancel();
        Root.DestroyNow();
        Successor = buildSuccessor!();
        buildSuccessor = null;
    }

    void EndNestedGame()
    {
        Pointers.ContinueFrom(nestedGame!.Pointers);
        nestedGame.Root.DestroyNow();
        nestedGame.Scope.Cancel();
        nestedGame = null;
        isNestedGameEnding = false;
        RaisePaused(false);
    }

    void HandleInput(FrameInput input)
    {
        FrameInput = input;
        if (isTreeChanged) UpdateNodeLists();
        try
        {
            Pointers.Step(input, Clock.RealDelta);
            Focus?.HandleKeys(input);
            Pointers.ScrollWithKeys(input);
        }
        catch (Exception error)
        {
            Log.Error($"Input was ignored: {error}");
        }
        IsBackPressed = input.Keys.Contains(Key.Back);
    }

    void StartNodes()
    {
        // A starting node may create others. They are laid out, too, before they start.
        for (var next = 0; next < nodesToStart.Count;)
        {
            if (isTreeChanged) UpdateNodeLists();
            Arrange();
            for (var end = nodesToStart.Count; next < end; next++) nodesToStart[next].Start();
        }
        nodesToStart.Clear();
    }

    void Arrange()
    {
        // Children first: the size of a row depends on the rows in it.
        for (var i = layoutBoxes.Count - 1; i >= 0; i--) layoutBoxes[i].Step();
    }

    void Draw(Painter painter)
    {
        if (isTreeChanged) UpdateNodeLists();
        renderer.Draw(painter);
        nestedGame?.Draw(painter);
    }

    void DestroyNodes()
    {
        // The next update of the node lists leaves out the destroyed nodes.
        isTreeChanged |= nodesToDestroy.Count > 0;
        for (var i = 0; i < nodesToDestroy.Count; i++) nodesToDestroy[i].DestroyNow();
        nodesToDestroy.Clear();
    }

    /// <summary>Lists the nodes that take part in a frame.</summary>
    void UpdateNodeLists()
    {
        isTreeChanged = false;
        nodesWithOnFrame.Clear();
        layoutBoxes.Clear();
        renderer.Clear();
        UpdateNodeLists(Root, isOnCanvas: false);
    }

    void UpdateNodeLists(Node node, bool isOnCanvas)
    {
        if (!node.IsActive) return;
        node.IsListed = true;
        if (node.HasOnFrame) nodesWithOnFrame.Add(node);
        if (node.IsCanvasOrLayout)
        {
            if (node is LayoutBox layoutBox) layoutBoxes.Add(layoutBox);
            if (node is Canvas canvas)
            {
                renderer.Add(canvas, isOnCanvas);
                isOnCanvas = true;
            }
        }
        foreach (var child in CollectionsMarshal.AsSpan(node.ChildList)) UpdateNodeLists(child, isOnCanvas);
    }

    static T? FindActive<T>(Node node) where T : class
    {
        if (!node.IsActive) return null;
        if (node is T found) return found;
        foreach (var child in node.ChildList)
            if (FindActive<T>(child) is { } descendant) return descendant;
        return null;
    }
}

using System.Numerics;

namespace Frameward.Engine;

/// <summary>What can be painted over a model: a colour with its strength in alpha, or an amount in alpha alone.</summary>
/// <remarks>Through is the colour in which it shows where a giant hides it.</remarks>
[Scripted]
public enum Paint { Tint, Flash, Rim, Outline, Grey, Fade, Dissolve, Through }

/// <summary>A model that stands where its object is. Its bind points are child objects and follow their joints.</summary>
public sealed class ModelView : Component
{
    private static readonly List<ClipPlayer> _players = [];

    private readonly Tint[] _paints = new Tint[Enum.GetValues<Paint>().Length];
    private Model? _model;
    private Pose? _pose;
    private SceneObject?[] _binds = [];
    private long _posedMs, _drawnFrame = -1;

    public Model? Model
    {
        get => _model;
        set
        {
            _model = value;
            _pose = null;
            _drawnFrame = -1;
        }
    }

    [Scripted]
    public bool Visible { get; set; } = true;

    /// <summary>Metres from the floor to the top of its head.</summary>
    [Scripted]
    public float Height => (_model?.Height ?? 0) * Object.WorldScale.Y;

    /// <summary>A viewer has drawn it in this frame or in the last one.</summary>
    public bool IsSeen => _drawnFrame >= Clock.Frame - 1;

    /// <summary>The bind point of this name, where it is now; null when the model has none.</summary>
    [Scripted]
    public SceneObject? Bind(string name)
    {
        if (Object.Find(name) is not { } bind)
            return null;
        Pose();
        return bind;
    }

    [Scripted]
    public void Set(Paint what, Tint value) => _paints[(int)what] = value;

    [Scripted]
    public Tint Get(Paint what) => _paints[(int)what];

    /// <summary>
    /// Where the joints are now, for viewers: each matrix takes a point of the model's own axes into the axes of
    /// drawing (x right, y up, z towards the viewer). Mirrored figures have a negative determinant.
    /// Computed only when asked for, and only once for a drawn frame.
    /// </summary>
    public ReadOnlySpan<Matrix4x4> Pose()
    {
        if (_model == null)
            return default;
        if (ShowSteps.IsDrawing)
        {
            if (_drawnFrame == Clock.Frame)
                return _pose!.Joints;
            _drawnFrame = Clock.Frame;
        }
        if (_pose == null)
            Prepare(_model);
        Axes.PoseAbove(Object);
        _pose!.Update(Object, Poser(), (Clock.NowMs - _posedMs) / 1000f);
        _posedMs = Clock.NowMs;
        for (int i = 0; i < _binds.Length; i++)
        {
            if (_binds[i] is { Alive: true } bind)
                Axes.PutAt(bind, _model.Binds[i].Place * _pose.Joints[_model.Binds[i].Joint]);
        }
        return _pose.Joints;
    }

    public override void CopyFrom(Component source)
    {
        var other = (ModelView)source;
        Model = other.Model;
        Visible = other.Visible;
        other._paints.CopyTo(_paints, 0);
    }

    protected override void WhenEnabled() => Shown.Add(this);

    protected override void WhenDisabled() => Shown.Remove(this);

    private void Prepare(Model model)
    {
        _pose = new Pose(model);
        _posedMs = Clock.NowMs;
        _binds = [.. model.Binds.Select(b => Object.Children.FirstOrDefault(c => c.Name == b.Name))];
    }

    /// <summary>A clip of its own comes before the states. Of several players the first with a clip has the joints.</summary>
    private IPoser? Poser()
    {
        Object.GetAll(_players, alsoInactive: true);
        ClipPlayer? first = _players.Find(static player => player.Clip != null);
        _players.Clear();
        return first ?? (IPoser?)Object.Get<Animator>();
    }
}

using System.Numerics;

namespace Frameward.Engine;

/// <summary>What can be painted over a model: a colour with its strength in alpha, or an amount in alpha alone.</summary>
[Scripted]
public enum Paint { Tint, Flash, Rim, Outline, Grey, Fade, Dissolve }

/// <summary>A model that stands where its object is. Its bind points are child objects and follow their joints.</summary>
public sealed class ModelView : Component
{
    private readonly Tint[] paints = new Tint[Enum.GetValues<Paint>().Length];
    private Model? model;
    private Pose? pose;
    private SceneObject?[] binds = [];
    private long posedMs, drawnFrame = -1;

    public Model? Model
    {
        get => model;
        set
        {
            model = value;
            pose = null;
            drawnFrame = -1;
        }
    }

    [Scripted]
    public bool Visible { get; set; } = true;

    /// <summary>Metres from the floor to the top of its head.</summary>
    [Scripted]
    public float Height => (model?.Height ?? 0) * Object.WorldScale.Y;

    /// <summary>A viewer has drawn it in this frame or in the last one.</summary>
    public bool IsSeen => drawnFrame >= Clock.Frame - 1;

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
    public void Set(Paint what, Tint value) => paints[(int)what] = value;

    [Scripted]
    public Tint Get(Paint what) => paints[(int)what];

    /// <summary>
    /// Where the joints are now, for viewers: each matrix takes a point of the model's own axes into the axes of
    /// drawing (x right, y up, z towards the viewer). Mirrored figures have a negative determinant.
    /// Computed only when asked for, and only once for a drawn frame.
    /// </summary>
    public ReadOnlySpan<Matrix4x4> Pose()
    {
        if (model == null)
            return default;
        if (ShowSteps.IsDrawing)
        {
            if (drawnFrame == Clock.Frame)
                return pose!.Joints;
            drawnFrame = Clock.Frame;
        }
        if (pose == null)
            Prepare(model);
        Axes.PoseAbove(Object);
        pose!.Update(Object, Poser(), (Clock.NowMs - posedMs) / 1000f);
        posedMs = Clock.NowMs;
        for (int i = 0; i < binds.Length; i++)
        {
            if (binds[i] is { Alive: true } bind)
                Axes.PutAt(bind, model.Binds[i].Place * pose.Joints[model.Binds[i].Joint]);
        }
        return pose.Joints;
    }

    public override void CopyFrom(Component source)
    {
        var other = (ModelView)source;
        Model = other.Model;
        Visible = other.Visible;
        other.paints.CopyTo(paints, 0);
    }

    protected override void WhenEnabled() => Shown.Add(this);

    protected override void WhenDisabled() => Shown.Remove(this);

    private void Prepare(Model model)
    {
        pose = new Pose(model);
        posedMs = Clock.NowMs;
        binds = [.. model.Binds.Select(b => Object.Children.FirstOrDefault(c => c.Name == b.Name))];
    }

    /// <summary>A clip of its own comes before the states.</summary>
    private IPoser? Poser() => Object.Get<ClipPlayer>() is { Clip: not null } player ? player : Object.Get<Animator>();
}

using System.Numerics;

namespace Frameward.Engine;

/// <summary>Colour effects for models.</summary>
/// <remarks>
/// The colour's alpha is the strength of the effect. Grayscale and Fade ignore the other channels. Silhouette keeps a model visible while a large moving model
/// occludes it.
/// </remarks>
[ScriptAccessible]
public enum ModelEffect { Tint, Flash, Rim, Outline, Grayscale, Fade, Dissolve, Silhouette }

/// <summary>Shows a model at the position of its object. Attachment points are child objects that follow the joints.</summary>
public sealed class ModelInstance : Component
{
    private static readonly List<AnimationPlayer> _animationPlayerBuffer = [];

    private readonly Color[] _effectColors = new Color[Enum.GetValues<ModelEffect>().Length];
    private Model? _model;
    private PoseSolver? _poseSolver;
    private SceneObject?[] _attachmentObjects = [];
    private long _lastPoseMs, _lastDrawnFrame = -1;

    public Model? Model
    {
        get => _model;
        set
        {
            _model = value;
            _poseSolver = null;
            _lastDrawnFrame = -1;
        }
    }

    [ScriptAccessible]
    public bool Visible { get; set; } = true;

    /// <summary>The height from the floor to the top of the head in metres.</summary>
    [ScriptAccessible]
    public float Height => (_model?.Height ?? 0) * SceneObject.WorldScale.Y;

    /// <summary>Whether the model was drawn in this frame or the previous one.</summary>
    public bool WasDrawnRecently => _lastDrawnFrame >= Clock.FrameNumber - 1;

    /// <summary>Returns an attachment point and updates its position. Returns null if the model has no such point.</summary>
    [ScriptAccessible]
    public SceneObject? GetAttachmentPoint(string name)
    {
        if (SceneObject.Find(name) is not { } bind)
            return null;
        UpdateJointMatrices();
        return bind;
    }

    [ScriptAccessible]
    public void SetEffectColor(ModelEffect effect, Color value) => _effectColors[(int)effect] = value;

    [ScriptAccessible]
    public Color GetEffectColor(ModelEffect effect) => _effectColors[(int)effect];

    /// <summary>Returns the matrices that convert from joint space to render space. The matrices of mirrored characters have a negative determinant.</summary>
    public ReadOnlySpan<Matrix4x4> UpdateJointMatrices()
    {
        if (_model == null)
            return default;
        if (RenderSystem.IsDrawing)
        {
            if (_lastDrawnFrame == Clock.FrameNumber)
                return _poseSolver!.JointMatrices;
            _lastDrawnFrame = Clock.FrameNumber;
        }
        if (_poseSolver == null)
            CreatePoseSolver(_model);
        CoordinateSystems.UpdateAncestorModelPose(SceneObject);
        _poseSolver!.Update(SceneObject, FindClipPlayer(), (Clock.NowMs - _lastPoseMs) / 1000f);
        _lastPoseMs = Clock.NowMs;
        for (int i = 0; i < _attachmentObjects.Length; i++)
        {
            if (_attachmentObjects[i] is { IsAlive: true } bind)
                CoordinateSystems.SetTransformFromJoint(bind, _model.AttachmentPoints[i].Matrix * _poseSolver.JointMatrices[_model.AttachmentPoints[i].Joint]);
        }
        return _poseSolver.JointMatrices;
    }

    public override void CopyFrom(Component source)
    {
        var other = (ModelInstance)source;
        Model = other.Model;
        Visible = other.Visible;
        other._effectColors.CopyTo(_effectColors, 0);
    }

    protected override void OnEnable() => RenderRegistry.Add(this);

    protected override void OnDisable() => RenderRegistry.Remove(this);

    private void CreatePoseSolver(Model model)
    {
        _poseSolver = new PoseSolver(model);
        _lastPoseMs = Clock.NowMs;
        _attachmentObjects = [.. model.AttachmentPoints.Select(b => SceneObject.Children.FirstOrDefault(c => c.Name == b.Name))];
    }

    /// <summary>Returns the component that determines the pose. Animation players with a clip take precedence over the animator.</summary>
    private IClipPlayer? FindClipPlayer()
    {
        SceneObject.GetAll(_animationPlayerBuffer, includeInactive: true);
        AnimationPlayer? first = _animationPlayerBuffer.Find(static player => player.Clip != null);
        _animationPlayerBuffer.Clear();
        return first ?? (IClipPlayer?)SceneObject.Get<Animator>();
    }
}

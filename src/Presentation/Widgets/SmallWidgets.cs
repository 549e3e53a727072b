using System.Globalization;

namespace Frameward.Presentation.Widgets;

/// <summary>A dropdown that invokes a callback when its list opens.</summary>
public sealed class DropdownExpand : Component, ICallbackHolder
{
    public Action? onOpen;

    public Dropdown Dropdown => SceneObject.GetOrAdd<Dropdown>();

    public void Clear() => onOpen = null;

    protected override void OnCreate() => Dropdown.Opened.Add(() => onOpen?.Invoke());
}

/// <summary>Shows an expanding ring wherever the pointer is pressed.</summary>
public sealed class UIClickEffect : Component
{
    private const float Size = 56, DurationSeconds = 0.3f;

    protected override void OnUpdate()
    {
        for (int i = 0; i < Input.Pointers.Count; i++)
        {
            if (Input.Pointers[i].IsPressed)
                ShowRing(GameUtil.GetMousePosInUI(Input.Pointers[i].Position));
        }
    }

    private void ShowRing(Vec2 position)
    {
        var ring = new SceneObject("Ring", SceneObject) { Scale = Vec3.One / 4 };
        Image image = ring.Add<Image>();
        (image.IsEllipse, image.LineWidth, image.Color) = (true, 3, Palette.Cream);
        (image.Box.Anchor, image.Box.Pivot, image.Box.Offset, image.Box.Size) = (Vec2.Zero, new(0.5f, 0.5f), position, new(Size, Size));
        Tweens.Scale(ring, Vec3.One, DurationSeconds).UseRealTime();
        Tweens.Fade(ring.Add<UiGroup>(), 0, DurationSeconds).SetEase(Ease.In).UseRealTime().OnComplete(ring.Destroy);
    }
}

/// <summary>Hides part of an effect if the selected graphics quality is too low.</summary>
public sealed class QualityShared : Component
{
    /// <summary>The lowest graphics quality at which the object is visible. 0 is the best quality, and higher values mean lower quality.</summary>
    public int MaxLevel { get; set; }

    public void ApplyQualityLevel(int level) => SceneObject.Active = level <= MaxLevel;

    public override void Read(JsonObjectReader settings) => MaxLevel = settings.GetInt("maxLevel");

    public override void CopyFrom(Component source) => MaxLevel = ((QualityShared)source).MaxLevel;
}

/// <summary>Renders the particle effects of its child objects in the UI.</summary>
public sealed class UIParticle : Component
{
    private readonly List<EffectInstance> _effects = [];

    public void Play()
    {
        _ = UIRoot.Instance?.m_UICamera; // create the UI camera if necessary
        SceneObject.SetLayer(Layers.GetOrAddIndex("UI"), includeChildren: true);
        foreach (EffectInstance effect in FindEffects())
        {
            effect.Enabled = true;
            effect.Restart();
        }
    }

    public void Stop()
    {
        foreach (EffectInstance effect in FindEffects())
            effect.Enabled = false;
    }

    protected override void OnStart() => SceneObject.SetLayer(Layers.GetOrAddIndex("UI"), includeChildren: true);

    private List<EffectInstance> FindEffects()
    {
        SceneObject.GetAll(_effects, includeChildren: true, includeInactive: true);
        return _effects;
    }
}

/// <summary>Scales the particle effects on this object and its children from metres to UI units.</summary>
public sealed class UIParticleScale : Component
{
    public float UnitsPerMetre
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    } = 100;

    protected override void OnStart() => Apply();

    private void Apply()
    {
        SceneObject.Scale = Vec3.One * UnitsPerMetre;
        foreach (EffectInstance effect in SceneObject.GetAll(typeof(EffectInstance), includeChildren: true, includeInactive: true).Cast<EffectInstance>())
            effect.ScaleWithParents = true;
    }
}

/// <summary>An image with slanted sides.</summary>
public sealed class UISkewImage : Component
{
    /// <summary>The horizontal offset of the top edge, as a fraction of the image height.</summary>
    public float SkewX
    {
        get => Image.Skew;
        set => Image.Skew = value;
    }

    public Image Image => SceneObject.GetOrAdd<Image>();
}

/// <summary>Plays a sequence of sprites as an animation. The speed does not depend on the time scale.</summary>
public sealed class UISpriteAnimation : Component
{
    private float _frame;

    public Sprite[] Sprites { get; set; } = [];
    public float Fps { get; set; } = 12;
    public bool Loop { get; set; } = true;
    public bool IsPlaying { get; private set; }

    /// <summary>Plays the animation from the first frame.</summary>
    public void Play()
    {
        (_frame, IsPlaying) = (0, true);
        Show();
    }

    public void Stop() => IsPlaying = false;

    protected override void OnUpdate()
    {
        if (!IsPlaying)
            return;
        _frame += Clock.RealDeltaTime * MathF.Max(Fps, 0);
        Show();
    }

    private void Show()
    {
        if (Sprites.Length == 0 || _frame >= Sprites.Length && !Loop)
        {
            Stop();
            return;
        }
        _frame %= Sprites.Length;
        SceneObject.GetOrAdd<Image>().Sprite = Sprites[(int)_frame];
    }
}

/// <summary>A label that counts up or down to a new number. The animation ignores the time scale.</summary>
public sealed class JumpingNumberTextComponent : Component
{
    public void Change(long from, long to, float seconds)
    {
        Tweens.Stop(this);
        Show(from);
        // Show the exact target value at the end, because floating-point interpolation is inexact for large numbers.
        Tweens.Value(0, 1, seconds, progress => Show(progress < 1 ? from + (long)((to - from) * (double)progress) : to), this).UseRealTime();
    }

    private void Show(long number) => SceneObject.GetOrAdd<Label>().Text = number.ToString("N0", CultureInfo.InvariantCulture);
}

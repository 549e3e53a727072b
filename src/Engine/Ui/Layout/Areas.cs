namespace Frameward.Engine;

/// <summary>Shows nothing of its object and what lies in it beyond its box.</summary>
[Scripted]
public sealed class ClipArea : Piece
{
    internal override void Adjust(ref Appearance appearance) => Clip(ref appearance);

    internal static void Clip(ref Appearance appearance)
    {
        Rect area = appearance.Plane.Around(appearance.Box.Low, appearance.Box.Extent);
        appearance.Clip = appearance.Clip is { } outer ? Rect.Common(outer, area) : area;
    }
}

/// <summary>Fades its object with all that lies in it, and switches its controls on and off together.</summary>
[Scripted]
public sealed class Group : Piece
{
    public float Alpha { get; set; } = 1;
    public bool Usable { get; set; } = true;

    public override void CopyFrom(Component source) => (Alpha, Usable) = (((Group)source).Alpha, ((Group)source).Usable);

    internal override void Adjust(ref Appearance appearance) => appearance.Alpha *= Alpha;

    /// <summary>No group around the object has switched its controls off.</summary>
    internal static bool LetsUse(SceneObject o)
    {
        for (SceneObject? above = o; above != null; above = above.Parent)
        {
            if (above.Get<Group>() is { Running: true, Usable: false })
                return false;
        }
        return true;
    }
}

/// <summary>Keeps its box over a point of the world: displays of units, names of things that lie on the ground.</summary>
[Scripted]
public sealed class FollowPoint : Piece
{
    public SceneObject? Target { get; set; }

    /// <summary>From the target, in the world.</summary>
    public Vec3 Offset { get; set; }

    /// <summary>Who looks at the point; null is the main camera.</summary>
    public Camera? Through { get; set; }

    private bool _visible;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Box.Follow = this;
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (Box.Follow == this)
            Box.Follow = null;
    }

    public override void CopyFrom(Component source)
    {
        var follow = (FollowPoint)source;
        (Target, Offset, Through) = (follow.Target, follow.Offset, follow.Through);
    }

    /// <summary>A point behind the camera has no place on the screen.</summary>
    internal override void Adjust(ref Appearance appearance) => appearance.Hidden |= !_visible;

    /// <summary>Puts the box where the point appears in the plane around it.</summary>
    internal void Lead(in Plane above)
    {
        _visible = false;
        if (!Running || !Target.Exists() || (Through.Exists() ? Through : World.MainCamera) is not { } camera)
            return;
        Vec3 seen = camera.ToScreen(Target.WorldAt + Offset);
        _visible = seen.Z > 0;
        Box.Rest = above.In(new(seen.X, seen.Y)) + Box.Offset;
    }
}

/// <summary>Covers what lies behind it. What <see cref="GivesWay"/> keeps clear of it.</summary>
[Scripted]
public sealed class Panel : Piece
{
    protected override void WhenCreated()
    {
        base.WhenCreated();
        Shown.Panels.Add(this);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        Shown.Panels.Remove(this);
    }
}

public enum Aside { Beside, Below }

/// <summary>Moves its box off the panels that would cover it: below them, or beside them towards the middle of the screen.</summary>
[Scripted]
public sealed class GivesWay : Piece
{
    public Aside To { get; set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Box.Yield = this;
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (Box.Yield == this)
            Box.Yield = null;
    }

    public override void CopyFrom(Component source) => To = ((GivesWay)source).To;

    internal void Yield(in Plane above)
    {
        if (!Running || above.Scale == 0)
            return;
        foreach (Panel panel in Shown.Panels)
        {
            if (!panel.Running)
                continue;
            Rect own = above.Of(Box.Rest, Object.Turn, Object.Scale).Around(Box.Low, Box.Extent), other = panel.Box.Area;
            if (Rect.Common(own, other) is not { Width: > 0, Height: > 0 })
                continue;
            Vec2 way = To == Aside.Below ? new(0, other.Y - own.Top)
                : other.Middle.X < Screen.Width / 2f ? new(other.Right - own.X, 0) : new(other.X - own.Right, 0);
            Box.Rest += way / above.Scale;
        }
    }
}

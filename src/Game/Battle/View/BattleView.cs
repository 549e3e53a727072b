using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View.Huds;

namespace Frameward.Game.Battle.View;

/// <summary>The way from the simulation to what the player sees. Calls go out; nothing comes back into battle state.</summary>
/// <remarks>Until a presentation is installed everything answers harmlessly, so callers never ask whether somebody is looking.</remarks>
public static class BattleView
{
    private static readonly NoBattleView NullView = new();

    public static bool IsShown { get; private set; }
    public static IBattleUIOrnament Ornament { get; private set; } = NullView;
    public static IBattleCameraControl Camera { get; private set; } = NullView;
    public static IEffectManager Effects { get; private set; } = NullView;
    public static IBattleUIManager Views { get; private set; } = NullView;
    public static IUnitViews Units { get; private set; } = NullView;

    /// <summary>The actor that the camera follows. Kept here, since battles go on by it without a camera too.</summary>
    public static BattleActor? Followed { get; private set; }

    public static void Install(IBattleUIOrnament ornament, IBattleCameraControl camera, IEffectManager effects, IBattleUIManager views, IUnitViews units)
    {
        (Ornament, Camera, Effects, Views, Units) = (ornament, camera, effects, views, units);
        IsShown = true;
    }

    public static void Uninstall()
    {
        Install(NullView, NullView, NullView, NullView, NullView);
        IsShown = false;
    }

    public static void SetActor(BattleActor? actor, bool isApplyTo)
    {
        Followed = actor;
        Camera.SetActor(actor, isApplyTo);
    }

    public static void ChangeFollowTarget(BattleActor? actor)
    {
        Followed = actor;
        Camera.ChangeFollowTarget(actor);
    }

    /// <summary>Forgets an actor that is going away; null forgets whoever is followed.</summary>
    public static void ClearFollowedActor(BattleActor? actor)
    {
        if (actor == null || ReferenceEquals(Followed, actor))
            Followed = null;
    }
}

/// <summary>Makes what stands for units on the screen.</summary>
public interface IUnitViews
{
    IUnitModel CreateModel(UnitAvatar avatar) => NullUnitModel.Instance;

    /// <summary>The display element over a unit; null when this unit has none of that kind.</summary>
    UnitHud? CreateHud(UnitHudManager manager, HUD_TYPE type) => null;

    /// <summary>Lets the developers' overlay of attributes look at the player's hero.</summary>
    void ShowProperties(BattleHero hero) { }

    /// <summary>Lets the developers see a box with which a skill or a projectile has looked for victims in this step.</summary>
    void ShowAttackBox(in FBox3 box, bool isProjectile) { }

    DropHud CreateDropHud() => NullDropHud.Instance;
}

/// <summary>Nobody is looking.</summary>
public sealed class NoBattleView : IBattleUIOrnament, IBattleCameraControl, IEffectManager, IBattleUIManager, IUnitViews;

using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Shell.Audio;

namespace Frameward.Game.Battle.View;

/// <summary>
/// The interface between the simulation and the display. The battle state must never depend on the display. In headless mode, all display calls do nothing or
/// return default values.
/// </summary>
public static class BattleView
{
    private static readonly NoBattleView NullView = new();

    public static bool IsShown { get; private set; }
    /// <summary>The battle overlay: damage numbers, boss bars, indicators and level progress.</summary>
    public static IBattleUIOrnament Ornament { get; private set; } = NullView;
    public static IBattleCameraControl Camera { get; private set; } = NullView;
    public static IEffectManager Effects { get; private set; } = NullView;
    /// <summary>The battle editor and the debug views of the battle.</summary>
    public static IBattleUIManager Views { get; private set; } = NullView;
    public static IUnitViews Units { get; private set; } = NullView;

    /// <summary>The actor that the camera follows. Battle logic also uses it in headless mode, when there is no camera.</summary>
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
        OnFollowedActorChanged();
    }

    /// <summary>Makes the camera follow the given actor. Does nothing if the actor has been removed or marked for removal.</summary>
    public static void ChangeFollowTarget(BattleActor? actor)
    {
        if (actor?.IsExist() == false)
            return;
        Followed = actor;
        Camera.ChangeFollowTarget(actor);
        OnFollowedActorChanged();
    }

    /// <summary>Clears <see cref="Followed"/> if it is the given actor, or if <paramref name="actor"/> is null. Does not affect the camera itself.</summary>
    public static void ClearFollowedActor(BattleActor? actor)
    {
        if (actor == null || ReferenceEquals(Followed, actor))
            Followed = null;
    }

    /// <summary>Moves the audio listener to the followed actor, and shows the scene layer that the player now sees.</summary>
    private static void OnFollowedActorChanged()
    {
        if (IsShown && Followed != null)
            AudioManager.Instance.AddListener(Followed.Avatar.m_RootTransform);
        Followed?.CurScene.ShowLayerOfViewedHero();
    }
}

/// <summary>Creates the display objects of units.</summary>
public interface IUnitViews
{
    IUnitModel CreateModel(UnitAvatar avatar) => NullUnitModel.Instance;

    /// <summary>Creates a HUD element above a unit. Returns null if the unit has no element of this type.</summary>
    UnitHud? CreateHud(UnitHudManager manager, HUD_TYPE type) => null;

    /// <summary>Shows the attributes of a hero in the debug overlay.</summary>
    void ShowDebugAttributes(BattleHero hero) { }

    /// <summary>Shows the hitbox of a skill or projectile in the debug view for a short time.</summary>
    void ShowAttackBox(in FBox3 box, bool isProjectile) { }

    DropHud CreateDropHud() => NullDropHud.Instance;
}

/// <summary>The view for headless mode. All methods do nothing.</summary>
public sealed class NoBattleView : IBattleUIOrnament, IBattleCameraControl, IEffectManager, IBattleUIManager, IUnitViews;

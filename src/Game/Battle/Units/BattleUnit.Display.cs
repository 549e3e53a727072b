using Frameward.Game.Battle.States;
using Frameward.Game.Battle.View;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Units;

// Visuals of a unit. Nothing in this file affects the simulation.
public partial class BattleUnit
{
    /// <summary>How long the model of a unit that was killed in the air takes to reach the ground, in ms.</summary>
    internal const int ModelFallMs = 320;

    protected Vec3 m_ShdowOffset;
    protected Vec3 m_ShadowScale = Vec3.One;
    /// <summary>The duration of the flash after a hit, in ms. It is the same for all units.</summary>
    private int m_FlashDuration;

    private float _modelFallHeight;
    private int _modelFallTime;

    public SceneObject? m_Shadow { get; set; }
    public bool IsShadowEnable { get; set; }

    /// <summary>Whether the local player is allowed to see the unit. Its model can still be hidden, for example by a skill.</summary>
    internal virtual bool IsVisibleToLocalPlayer => true;

    /// <summary>Whether the unit is invisible to other players. Its own player sees it half transparent.</summary>
    internal virtual bool IsTranslucent => false;

    private protected override bool IsAudible => CurScene.IsInVisibleLayer(this);

    /// <summary>Whether the shadow is visible. The local player's hero keeps its shadow during an invisibility buff.</summary>
    private protected bool IsShadowVisible => IsShadowEnable && (Avatar.IsShow || IsMainActor() && Avatar.IsEnabled);

    public virtual void InitHud() => HudManager.Create(Type, EffectDot.GetDotTrans(Avatar.m_ModelObj, "Node_Head"));

    /// <summary>Returns the HUD element of the given type, or null if the unit has none or the game runs in headless mode.</summary>
    public T? GetHud<T>(HUD_TYPE type) where T : UnitHud => HudManager.GetHud<T>(type);

    public void SetHudVisible(HUD_TYPE type, bool isVisible) => GetHud<UnitHud>(type)?.SetActive(isVisible);
    public void ActiveProgressHud(HUD_TYPE type, bool enabled) => SetHudVisible(type, enabled);
    public void SetHpHudValue(int cur, int max) => GetHud<UnitHud>(HUD_TYPE.HP)?.SetProgress(cur, max);

    public void SetProgressHudValue(HUD_TYPE type, int curValue, int maxValue)
    {
        if (GetHud<UnitHud>(type) is not { } hud)
            return;
        hud.SetActive(true);
        hud.SetProgress(curValue, maxValue);
    }

    public void ShowBubblet(int bubbletId) => GetHud<UnitBubbletHud>(HUD_TYPE.Bubblet)?.ShowBubblet(bubbletId);
    public void ShowHudTipImg(string imgName, int time) => GetHud<UnitTipHud>(HUD_TYPE.Tip)?.ShowImage(imgName, time);
    public void ShowHudTipTxt(string content, int time) => GetHud<UnitTipHud>(HUD_TYPE.Tip)?.ShowText(content, time);
    public void DestroyHud() => HudManager.Dispose();

    public virtual void AddShadow() => IsShadowEnable = true;

    /// <summary>
    /// Enables or disables the shadow. Updates it immediately, because <see cref="UpdateGraphic"/> is not called for units that are waiting to join the fight.
    /// </summary>
    public void SetShadowEnable(bool isEnable)
    {
        IsShadowEnable = isEnable;
        SetFloorEffectVisible(m_Shadow, IsShadowVisible);
    }

    public void ChangeShadow(string eff)
    {
        var position = m_Shadow?.Position ?? Vec3.Zero;
        DestroyShadow();
        m_Shadow = SpawnShadow(eff);
        if (m_Shadow != null)
            m_Shadow.Position = position;
    }

    public void DestroyShadow()
    {
        if (m_Shadow != null)
            BattleView.Effects.Release(m_Shadow);
        m_Shadow = null;
    }

    public void Flashing()
    {
        var shader = DataManager.GetContainer<BattleGlobalsConfig>().Global.commonHitShader;
        if (!string.IsNullOrEmpty(shader))
            Avatar.PlayShaderEffect(shader, m_FlashDuration / 1000f, 1);
    }

    /// <summary>Lets the model sink to the ground from the unit's current height. Call this before the unit itself is moved there.</summary>
    internal void StartModelFall()
    {
        if (BattleView.IsShown)
            (_modelFallHeight, _modelFallTime) = ((m_Position.y - m_OriginHeight) / (float)FVector3.one.y, 0);
    }

    /// <summary>Returns how far the model is above the unit's position.</summary>
    private float GetModelHeight()
    {
        float progress = (float)_modelFallTime / ModelFallMs;
        return progress < 1 ? _modelFallHeight * (1 - progress * progress) : 0;
    }

    public void StopBodyShake(bool isImmediate)
    {
        if (Avatar.m_AvatarShaker is { m_IsShaking: true } shaker)
            shaker.Stop(isImmediate);
    }

    /// <summary>Returns the clip for an animation state. Heroes, monsters and pets override this to return their own clips.</summary>
    public virtual string? GetBaseAnimClipName(string aniState) => GetDefaultClipName(aniState);

    private protected string GetMonsterClipPath(MonsterConfig monsterConfig, string? birthClip, string aniState) =>
        ClipPaths.GetPath(monsterConfig.aniClipPath ?? "", aniState switch
        {
            "action_idle" => PickRandomClipName(monsterConfig.idleAniNames),
            "action_run" => PickRandomClipName(monsterConfig.runAniNames),
            "action_birth" => birthClip,
            _ => GetDefaultClipName(aniState),
        });

    private string? GetDefaultClipName(string aniState)
    {
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        switch (aniState)
        {
            case "action_idle":
                return global.idleAniName;
            case "action_run":
                return global.runAniName;
            case "action_walk":
                return global.walkAniName;
            case "action_hurt":
                return global.hurtAniName;
            case "action_fall":
                return global.fallAniName;
            case "action_getUp":
                return global.getupAniName;
            case "action_float":
                return m_MoveSpeedY > 0 ? global.floatUpAniName : global.floatDownAniName;
            case "action_floatDown":
                return global.floatDownAniName;
            case "action_death":
                return global.deathAniName;
            case "action_birth":
                return global.birthAniName;
            case "action_stun":
                return global.stunAniName;
            case "action_sleep":
                return global.sleepAniName;
            case "action_win":
                return global.winAniName;
            case "action_idleComing":
                return "";
            case "action_battleIdle1":
                return global.battleIdle1Name;
            case "action_battleIdle2":
                return global.battleIdle2Name;
            default:
                GameLog.LogError("Animation clip name must be set");
                return "";
        }
    }

    public virtual string GetBaseAnimClipPath() => "";

    public virtual void PlayHurtSound()
    {
    }

    /// <summary>Stores the hero's weapon skin. The skin becomes visible when the weapon's model is next created.</summary>
    public virtual void SetWeaponFashionData(BattleFashionDisplayData data)
    {
    }

    public virtual bool HasWeaponFashion() => false;
    /// <summary>Returns whether the hero has a weapon skin and the weapon with this id is equipped.</summary>
    public virtual bool CanUseWeaponFashion(int weaponId) => false;
    public virtual BattleFashionDisplayData GetWeaponFashion() => default;
    /// <summary>Unused. Returns whether the hero's cosmetic set is visible in battles.</summary>
    public virtual bool IsBattleFashionShow() => false;

    /// <summary>Creates a shadow or a similar ground effect. Returns null in headless mode.</summary>
    protected SceneObject? SpawnShadow(string eff)
    {
        var shadow = BattleView.Effects.SpawnEffect(eff, Avatar.m_RootTransform?.Parent, true, 0);
        if (shadow == null)
            return null;
        shadow.Scale = m_ShadowScale;
        shadow.EulerAngles = new Vec3(0, 90, 0);
        return shadow;
    }

    /// <summary>Returns a random clip name, or null if there are none.</summary>
    protected static string? PickRandomClipName(string[]? names) =>
        names is { Length: > 0 } ? names[NonDeterministicRandom.Int(0, names.Length)] : null;

    protected string GetRandomClipPath(string[]? names) => GetClipPath(PickRandomClipName(names));

    protected string GetClipPath(string? clip) => ClipPaths.GetPath(GetBaseAnimClipPath(), clip);

    /// <summary>Moves a shadow or a similar effect to the floor below the unit.</summary>
    protected void MoveEffectToFloor(SceneObject? effect) =>
        effect?.WorldPosition = new Vec3(m_GraphicPostion.fx, CurScene.Room.Position.Y + 0.05f, m_GraphicPostion.fz) + m_ShdowOffset;

    /// <summary>Shows or hides a floor effect. A hidden effect is scaled to almost zero instead of being disabled, so that it keeps playing.</summary>
    protected void SetFloorEffectVisible(SceneObject? effect, bool isShown) => effect?.Scale = isShown ? m_ShadowScale : new Vec3(0.001f, 0.001f, 0.001f);
}

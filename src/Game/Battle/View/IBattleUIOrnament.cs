using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.View;

/// <summary>The battle overlay: damage numbers, boss bars, indicators and level progress.</summary>
public interface IBattleUIOrnament
{
    BattleHudView hudView => BattleHudView.None;
    InteractionProgressBar interactionInfo => InteractionProgressBar.None;

    // The entire overlay
    void Show() { }
    void Display() { }
    void Hide() { }
    /// <summary>Hides the combo counter and all floating numbers, text and icons.</summary>
    void HideHudView() { }
    /// <summary>Shows the overlay, like Display.</summary>
    void UIEnter() { }
    /// <summary>Hides the overlay, like Hide.</summary>
    void UIExit() { }
    /// <summary>Hides the overlay at the end of an offline elite level.</summary>
    void OfflineEliteFinish() { }
    /// <summary>Despite its name, this method only hides the battle overlay.</summary>
    void ShowBattleResultView() { }
    void UpdateGraphic(int delta) { }
    void Dispose() { }

    // The following methods show floating numbers, text and icons above units. Some of them take the target's 3D model, which is null in headless mode.
    void Damage(BattleUnit? caster, BattleUnit target, long value) { }
    void Crit(BattleUnit? caster, BattleUnit target, SceneObject? model, long value) { }
    void BuffDamage(BattleUnit? caster, BattleUnit victim, SceneObject? model, long value) { }
    void AddHp(BattleUnit entity, SceneObject? model, long value) { }
    void Miss(BattleUnit? caster, BattleUnit target, SceneObject? model) { }
    void Avoid(BattleUnit? caster, BattleUnit target, SceneObject? model) { }
    void ImgFloat(BattleEntity? caster, BattleEntity target, SceneObject? model, string iconName) { }
    void HideCombo() { }

    // Boss bars. Only one is visible at a time.

    /// <summary>Adds a boss bar, which is initially hidden.</summary>
    void AddBossInfo(int entityId, string? icon, string? name) { }
    /// <summary>Adds a boss bar for an enemy in a DragonConference level. The bar is initially hidden.</summary>
    void ShowDragonMonsterInfo(int entityId, string? icon, string? name) { }
    void SetBossHp(int entityId, int cur, int max, int hpNum) { }
    void ChangeBossHpValue(int entityId, int cur, int max, int hpNum) { }
    /// <summary>Permanently replaces the count of the boss's remaining HP bars with the given text.</summary>
    void SetBossHpCountTxt(int entityId, string text) { }
    /// <summary>Makes the HP bar of a guild boss show fake HP, because the boss's real HP is stored on the server.</summary>
    void SetGuildFakeInfo(int entityId) { }
    void GuildBossHpChange(int entityId, int changeValue) { }
    void ShowBossInfo(int entityId) { }
    void ShowNearestBossInfo() { }
    void HideBossInfo(int entityId) { }
    void RemoveBossInfo(int entityId) { }
    void HideAllBossInfo() { }
    void RemoveAllBossInfo() { }
    void ShowBossWarning(string? icon, string? name) { }
    void HideBossWarning() { }
    /// <summary>Shows an icon for each ability in the monster's m_EnableAbilityList. Icons of disabled abilities are greyed out.</summary>
    void SetBossStyleDisAbyImgs(BattleMonster monster) { }
    /// <summary>Greys out the icon of an ability if enabled is false, otherwise restores its colour.</summary>
    void SetBossStyleAbilityImg(BattleMonster monster, int ability, bool enabled) { }
    /// <summary>Shows a custom icon below the boss's HP bar, or hides it if isEnable is false.</summary>
    void SetBossStyleCustomImg(BattleMonster monster, string? iconRes, bool isEnable) { }
    void SetBossRageProgress(int entityId, int current, int max, int time) { }
    /// <summary>Adds 1 to the stack count on a buff's icon. The icon appears with the first stack.</summary>
    void AddBossBuff(int entityId, int buffId, int skillId) { }
    /// <summary>Subtracts 1 from the stack count on a buff's icon. The icon disappears with the last stack.</summary>
    void RemoveBossBuff(int entityId, int buffId, int skillId) { }
    void SetBossCycleSysMech(int entityId, int hash, string? icon, string? tip, string? lblContent, float progress) { }
    void SetBossBuffSysMech(int entityId, int hash, string? icon, string? tip) { }
    void SetBossBuffSysMechDisable(int entityId, int hash, bool isDisable, string? disableTip) { }
    void HideBossSysMech(int entityId, int hash) { }
    void MonsterAvatarChange(BattleMonster monster) { }

    // Indicators, level progress and panels
    void AddEnemy(BattleUnit unit) { }
    void RemoveEnemy(int entityId) { }
    void CheckPvpTag() { }
    void ShowForwordTip(bool left) { }
    void ShowMonsterClear() { }
    void UpdateCurrentSceneProgress() { }
    void ShenyuanCountdown(int wave, int seconds) { }
    /// <summary>Shows a buff in the overlay until HideViewBuffInfo is called. The duration in ms only controls the displayed remaining time.</summary>
    void ShowViewBuffInfo(BuffConfig config, int duration) { }
    void HideViewBuffInfo(int buffId) { }

    /// <summary>Plays an animated image that shows the name of a skill. Returns null if no image is shown.</summary>
    OrnamentSkill? PlaySkillImageAni(string? clipName, string? imgName) => null;
}

/// <summary>The part of the overlay that shows the combo counter and healing numbers.</summary>
public abstract class BattleHudView
{
    public static readonly BattleHudView None = new NullHudView();

    public virtual void AddHp(SceneObject? model, long value) { }
    /// <summary>Shows the hit count of the combo, which is index + 1.</summary>
    public virtual void Combo(int index) { }

    private sealed class NullHudView : BattleHudView;
}

/// <summary>The progress bar that is displayed while a chest is being opened.</summary>
public abstract class InteractionProgressBar
{
    public static readonly InteractionProgressBar None = new NullProgressBar();

    public virtual void Show(int progress, int total) { }
    public virtual void RefreshProgress(int progress, int total) { }
    public virtual void Hide() { }

    private sealed class NullProgressBar : InteractionProgressBar;
}

/// <summary>An animated image of a skill name.</summary>
public abstract class OrnamentSkill
{
    public abstract void Pause();
    public abstract void Resume();
    public abstract void Relesase();
}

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
    void HideHudView() { }
    void UIEnter() { }
    void UIExit() { }
    void OfflineEliteFinish() { }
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

    // Boss bars, identified by entity id
    void AddBossInfo(int entityId, string? icon, string? name) { }
    void ShowDragonMonsterInfo(int entityId, string? icon, string? name) { }
    void SetBossHp(int entityId, int cur, int max, int hpNum) { }
    void ChangeBossHpValue(int entityId, int cur, int max, int hpNum) { }
    void SetBossHpCountTxt(int entityId, string text) { }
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
    void SetBossStyleDisAbyImgs(BattleMonster monster) { }
    void SetBossStyleAbilityImg(BattleMonster monster, int ability, bool enabled) { }
    void SetBossStyleCustomImg(BattleMonster monster, string? iconRes, bool isEnable) { }
    void SetBossRageProgress(int entityId, int current, int max, int time) { }
    void AddBossBuff(int entityId, int buffId, int skillId) { }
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

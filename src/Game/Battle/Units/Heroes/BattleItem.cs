using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Scripts;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Shell.Audio;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Units.Heroes;

/// <summary>A stack of items that a hero can use in battle. The server must approve each use before the clients execute it.</summary>
public sealed class BattleItem : IDispose
{
    private readonly ItemConfig? m_ItemConfig;

    /// <summary>The scripts of revive coins that have been used but have not revived their targets yet. An entry is null if the coin has no script.</summary>
    private readonly Queue<PandoraControl.ScriptHandle?> _pendingReviveCoinScripts = new();

    public BattleItem(BattleHero hero, int configId, int count)
    {
        (Hero, ConfigId, Count) = (hero, configId, count);
        m_ItemConfig = DataManager.GetContainer<ItemsConfig>().GetData(configId);
        if (m_ItemConfig == null)
            GameLog.LogErrorFormat("no ItemConfig found, id: {0}", configId);
    }

    public BattleHero? Hero { get; private set; }
    public int ConfigId { get; }
    public int Count { get; set; }
    public BATTLEITEM_MAINTYPE MainType => (BATTLEITEM_MAINTYPE)(m_ItemConfig?.itemOpType ?? 0);

    /// <summary>Cooldown after each use, in ms.</summary>
    public int m_CdTime => m_ItemConfig?.useCd ?? 0;

    /// <summary>Remaining cooldown in ms.</summary>
    public int m_CurCd { get; private set; }

    /// <summary>
    /// Whether a request to use the item is pending. It stays pending after the server's approval, until the item is used. Only set on the client of the player
    /// who uses the item.
    /// </summary>
    public bool IsNetLock { get; set; }

    /// <summary>The targets of the pending use request. Only set on the client of the player who uses the item.</summary>
    public List<BattleActor> m_AffectTargets { get; } = [];

    /// <summary>Whether a revive coin has been used but has not revived its target yet.</summary>
    internal bool HasPendingRevival => _pendingReviveCoinScripts.Count > 0;

    /// <summary>Whether a pending request to use this item can be dropped, for example a revive coin when no hero is dead.</summary>
    internal bool IsUseRequestObsolete => MainType == BATTLEITEM_MAINTYPE.RebornCoin
        ? !IsRevivalAllowedInLevel || !IsAnyHeroDead() || BattleManager.Instance.IsPartyDefeated
        : Hero?.IsDead() == true;

    /// <summary>Whether the level allows another revival. Always true in battles without a level.</summary>
    private static bool IsRevivalAllowedInLevel => BattleMain.Instance.LevelData?.CanRebirth() != false;

    public void UpdateLogic(int delta)
    {
        if (m_CurCd > 0)
            m_CurCd -= delta;
    }

    public void Cost() => Count--;

    /// <param name="tip">Message for the player if the item cannot be used. It can be empty.</param>
    /// <param name="args">For a revive coin: the uid of the player to revive.</param>
    public bool CanUse(out string tip, out BATTLEITEM_USE_FAIL_REASON reason, params ReadOnlySpan<EventArg> args)
    {
        (tip, reason) = ("", BATTLEITEM_USE_FAIL_REASON.None);
        if (Hero is not { } hero || IsNetLock || !IsAllowedInBattle(hero))
            return false;
        if (Count < 1)
        {
            reason = BATTLEITEM_USE_FAIL_REASON.Count;
            return MainType == BATTLEITEM_MAINTYPE.RebornCoin && FailWithMessage(nameof(LocalizationKey.lessRebirth), out tip);
        }
        if (m_CurCd > 0)
            return false;
        return MainType switch
        {
            BATTLEITEM_MAINTYPE.RebornCoin => args is [var uid, ..] && CanRevive((ulong)uid.Long, ref tip),
            BATTLEITEM_MAINTYPE.Medicine => hero.Attr.HP != hero.Attr.GetMaxHp() || FailWithMessage(nameof(LocalizationKey.MaxHpNow), out tip),
            _ => true,
        };
    }

    /// <summary>Uses one item of the stack.</summary>
    public void Use()
    {
        // The target is only known on the client of the player who uses the item, so the simulation must not depend on it.
        var target = m_AffectTargets is [BattleHero first, ..] ? first : null;
        Unlock();
        Cost();
        m_CurCd = m_CdTime;

        bool isRebornCoin = MainType == BATTLEITEM_MAINTYPE.RebornCoin;
        if (Hero is not { } hero || m_ItemConfig is not { } config)
            return;
        if (config.audioId != 0 && (!isRebornCoin || target?.IsDead() == true))
            AudioManager.Instance.Play2DSoundById(config.audioId);
        // The skill of a healing item only shows that the hero uses it, so it must not interrupt another skill and end that skill's chain.
        if (config.triggerSkillId != 0 && (MainType != BATTLEITEM_MAINTYPE.Medicine || !hero.SkillController.IsInSkillState()))
            hero.FreeSingleSkillBySkillId(config.triggerSkillId);
        var script = config.pandoraId == 0 ? null : new PandoraControl.ScriptHandle(config.pandoraId);
        if (script != null)
        {
            if (isRebornCoin && hero.IsDead())
                hero.PandoraController.ScheduleAfterRevival(script);
            else
                script.RunnerId = hero.PandoraController.OpenPandora(hero, script.Id);
        }
        if (isRebornCoin)
        {
            _pendingReviveCoinScripts.Enqueue(script);
            BattleManager.Instance.ExtendPartyWipeCountdown();
        }

        if (hero != hero.CurScene.MainActor)
            return;
        if (isRebornCoin && target != null)
            FrameSyncMgr.Instance.SendFrameCommand(new PlayerRebornFrame { TargetUid = target.GetUid() });
        else if (this == hero.GetItem(BATTLEITEM_MAINTYPE.Medicine)) // the item button only shows the first healing item
            GameLuaBridge.BattleViewUpdateItem(ConfigId, Count, m_CdTime);
    }

    /// <summary>Clears the pending request.</summary>
    public void Unlock()
    {
        IsNetLock = false;
        m_AffectTargets.Clear();
    }

    /// <summary>Removes the oldest pending revive coin after it has revived its target, so that it cannot be refunded.</summary>
    internal void ConfirmReviveCoinUse() => _pendingReviveCoinScripts.TryDequeue(out _);

    /// <summary>Called when a revive coin can no longer revive its target. Refunds the coin and stops its script.</summary>
    internal void RefundReviveCoin()
    {
        ShowTipIfRevivalLimitReached();
        if (!_pendingReviveCoinScripts.TryDequeue(out var script))
            return;
        Count++;
        if (script != null)
            Hero?.PandoraController.EndOrCancel(script);
    }

    /// <summary>Discards a use request that the server has approved but that can no longer be carried out. The item is not consumed.</summary>
    internal void RejectUseRequest()
    {
        Unlock();
        ShowTipIfRevivalLimitReached();
    }

    public void Dispose()
    {
        Hero = null;
        Unlock();
    }

    private static bool IsAnyHeroDead() => BattlePlayerManager.Instance.GetAllPlayers().Exists(static player => player.Hero?.IsDead() == true);

    private static bool CanRevive(ulong uid, ref string tip)
    {
        if (BattlePlayerManager.Instance.GetPlayerByUid(uid)?.Hero is not { } target)
            return false;
        if (BattleMain.Instance.LevelData?.CanRebirth() != true)
            return FailWithMessage(nameof(LocalizationKey.AlreadyMaxRebirth), out tip);
        return target.IsDead() || FailWithMessage(nameof(LocalizationKey.CantRebirth), out tip);
    }

    private static bool FailWithMessage(string languageKey, out string tip)
    {
        tip = LanguagesConfig.Localize(languageKey);
        return false;
    }

    private void ShowTipIfRevivalLimitReached()
    {
        if (MainType == BATTLEITEM_MAINTYPE.RebornCoin && !IsRevivalAllowedInLevel && Hero?.IsMainActor() == true)
            GameLuaBridge.ShowNormalTip(LanguagesConfig.Localize(nameof(LocalizationKey.AlreadyMaxRebirth)));
    }

    private bool IsAllowedInBattle(BattleHero hero)
    {
        if (ClientPlayer.IsPvp || BattleMain.Instance.GetLevelType() is BATTLE_LEVEL_TYPE.DragonConference or BATTLE_LEVEL_TYPE.Cindral)
            return false;
        return m_ItemConfig is { canUseInBattle: true } && MainType switch
        {
            BATTLEITEM_MAINTYPE.RebornCoin => !BattleHelper.CantUseRebornCoinInBattle(),
            BATTLEITEM_MAINTYPE.Medicine => !hero.IsDead() && !BattleHelper.CantUseMedicineInBattle(),
            _ => !hero.IsDead(),
        };
    }
}

public enum BATTLEITEM_USE_FAIL_REASON
{
    None = 0,
    Count = 1,
}

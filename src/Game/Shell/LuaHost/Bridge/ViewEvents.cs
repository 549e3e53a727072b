namespace Frameward.Game.Shell.LuaHost;

/// <summary>The events that the program tells all views, by the names of their handlers. Most else that views hear are functions of the bridge.</summary>
public static class ViewEvents
{
    /// <summary>The battle stands still.</summary>
    [EventArguments] public const string PauseBattle = "PauseBattle";

    /// <summary>The battle goes on.</summary>
    [EventArguments] public const string ResumeBattle = "ResumeBattle";

    /// <summary>The black screen before a room is gone.</summary>
    [EventArguments("whether the battle begins")] public const string FinishBattleBlackScreen = "FinishBattleBlackScreen";

    /// <summary>The party leaves a room for the next one.</summary>
    [EventArguments] public const string BeginBattleSceneTransfer = "BeginBattleSceneTransfer";

    /// <summary>The party has come into the next room.</summary>
    [EventArguments] public const string FinishBattleSceneTransfer = "FinishBattleSceneTransfer";

    /// <summary>A boss has come.</summary>
    [EventArguments] public const string BossCome = "BossCome";

    /// <summary>The HP or the shields of a hero have changed.</summary>
    [EventArguments("role", "HP", "max HP", "shields")] public const string HpChange = "Battle_HpChange";

    /// <summary>A hero has died.</summary>
    [EventArguments("role")] public const string HeroDead = "Battle_HeroDead";

    /// <summary>A hero lives again.</summary>
    [EventArguments("role")] public const string HeroRebirth = "Battle_HeroRebirth";

    /// <summary>A player has left the battle.</summary>
    [EventArguments("role", "its name or nil")] public const string HeroLeave = "Battle_HeroLeave";

    /// <summary>A hero has a buff that eats up its HP.</summary>
    [EventArguments("role")] public const string HeroBanBuff = "Battle_HeroBanBuff";

    /// <summary>It has none of these any more.</summary>
    [EventArguments("role")] public const string ResetHpColor = "Battle_ResetHpColor";

    /// <summary>A hero has got a buff with an icon.</summary>
    [EventArguments("role", "buff", "skill")] public const string HeroAddBuff = "Battle_HeroAddBuff";

    /// <summary>A hero has lost a buff with an icon.</summary>
    [EventArguments("role", "buff", "skill")] public const string HeroRemoveBuff = "Battle_HeroRemoveBuff";

    /// <summary>A buff with an icon is nearly over.</summary>
    [EventArguments("role", "buff", "skill")] public const string HeroBuffIconPlay = "Battle_HeroBuffIconPlay";

    /// <summary>It lasts longer again.</summary>
    [EventArguments("role", "buff", "skill")] public const string HeroBuffIconStop = "Battle_HeroBuffIconStop";

    /// <summary>The rage of a hero has changed.</summary>
    [EventArguments("role", "share of the bar")] public const string UpdateAngry = "Battle_UpdateAngry";

    /// <summary>The rage of a hero begins.</summary>
    [EventArguments("role", "share of the bar")] public const string StartAngry = "Battle_StartAngry";

    /// <summary>The rage of a hero is over.</summary>
    [EventArguments("role", "share of the bar")] public const string EndAngry = "Battle_EndAngry";

    /// <summary>A script calls the function of PandoraSystem of this name.</summary>
    [EventArguments("most", "cooldown in ms", "unit")] public const string UpdatePandora30211 = "Battle_UpdatePandora30211";

    /// <summary>A script calls the function of PandoraSystem of this name.</summary>
    [EventArguments("ms")] public const string UpdatePandora30213 = "Battle_UpdatePandora30213";

    /// <summary>The hero stands still and no longer follows the stick as it was held.</summary>
    [EventArguments] public const string UpdateJoystickMovePos = "UpdateJoystickMovePos";

    /// <summary>Frames come slowly.</summary>
    [EventArguments] public const string BattleFpsLow = "BattleFpsLow";

    // Those for which the scripts open a view

    /// <summary>The player wants to read about a mechanism of the boss.</summary>
    [EventArguments("place on the stage", "text")] public const string ShowBattleSysMechTip = "ShowBattleSysMechTip";

    /// <summary>The player has read enough of it.</summary>
    [EventArguments] public const string HideBattleSysMechTip = "HideBattleSysMechTip";

    /// <summary>The player's hero has died and can be revived.</summary>
    [EventArguments("whether nobody else is left")] public const string ShowRevivePopView = "ShowRevivePopView";

    /// <summary>A level asks whether the party goes on.</summary>
    [EventArguments("an empty text")] public const string ShowConfirmNextStepsView = "ShowConfirmNextStepsView";
}

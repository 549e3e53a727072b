namespace Frameward.Game.Shell.LuaHost;

/// <summary>The events that are dispatched to all views. Each value is the name of the function that handles the event in a view.</summary>
public static class ViewEvents
{
    /// <summary>Raised when the battle is paused.</summary>
    [EventArguments]
    public const string PauseBattle = "PauseBattle";

    /// <summary>Raised when the battle resumes after a pause.</summary>
    [EventArguments]
    public const string ResumeBattle = "ResumeBattle";

    /// <summary>Raised when the transition into the battle or into a boss room ends.</summary>
    [EventArguments("true at the start of the battle, false in later rooms")]
    public const string FinishBattleBlackScreen = "FinishBattleBlackScreen";

    /// <summary>Raised when the players leave a room for the next one.</summary>
    [EventArguments]
    public const string BeginBattleSceneTransfer = "BeginBattleSceneTransfer";

    /// <summary>Raised during the transition to the next room, usually before the players have entered it.</summary>
    [EventArguments]
    public const string FinishBattleSceneTransfer = "FinishBattleSceneTransfer";

    /// <summary>Raised when a boss appears.</summary>
    [EventArguments]
    public const string BossCome = "BossCome";

    /// <summary>Raised when the HP or the shields of a hero have changed.</summary>
    [EventArguments("role", "HP", "max HP", "shields")]
    public const string HpChanged = "Battle_HpChange";

    /// <summary>Raised when a hero dies, except in PvP battles.</summary>
    [EventArguments("role")]
    public const string HeroDead = "Battle_HeroDead";

    /// <summary>Raised when a hero is revived.</summary>
    [EventArguments("role")]
    public const string HeroRebirth = "Battle_HeroRebirth";

    /// <summary>Raised when a player has left the battle, except in PvP battles.</summary>
    [EventArguments("role", "player name or nil")]
    public const string HeroLeft = "Battle_HeroLeave";

    /// <summary>Raised when a hero is poisoned.</summary>
    [EventArguments("role")]
    public const string HeroPoisoned = "Battle_HeroBanBuff";

    /// <summary>Raised when a hero is no longer poisoned.</summary>
    [EventArguments("role")]
    public const string HeroPoisonEnded = "Battle_ResetHpColor";

    /// <summary>Raised when the local player's hero, or any hero in a PvP battle, receives a buff that has an icon.</summary>
    [EventArguments("role", "buff", "skill")]
    public const string HeroBuffIconAdded = "Battle_HeroAddBuff";

    /// <summary>Raised when the local player's hero, or any hero in a PvP battle, loses a buff that has an icon.</summary>
    [EventArguments("role", "buff", "skill")]
    public const string HeroBuffIconRemoved = "Battle_HeroRemoveBuff";

    /// <summary>Raised when a buff of the local player's hero, or of any hero in a PvP battle, is about to end.</summary>
    [EventArguments("role", "buff", "skill")]
    public const string HeroBuffExpiring = "Battle_HeroBuffIconPlay";

    /// <summary>Raised when a buff's total duration is extended beyond 2750 ms, so that its icon stops blinking.</summary>
    [EventArguments("role", "buff", "skill")]
    public const string HeroBuffExpiryCancelled = "Battle_HeroBuffIconStop";

    /// <summary>Raised when a hero's rage changes.</summary>
    [EventArguments("role", "rage as a fraction of the maximum")]
    public const string RageChanged = "Battle_UpdateAngry";

    /// <summary>Raised when a hero enters rage mode.</summary>
    [EventArguments("role", "rage as a fraction of the maximum")]
    public const string RageStarted = "Battle_StartAngry";

    /// <summary>Raised when a hero leaves rage mode.</summary>
    [EventArguments("role", "rage as a fraction of the maximum")]
    public const string RageEnded = "Battle_EndAngry";

    /// <summary>Raised by a battle script. The UI of the sample game ignores this event.</summary>
    [EventArguments("max count", "cooldown in ms", "unit")]
    public const string UpdatePandora30211 = "Battle_UpdatePandora30211";

    /// <summary>Raised by a battle script. The UI of the sample game ignores this event.</summary>
    [EventArguments("lifetime in ms")]
    public const string UpdatePandora30213 = "Battle_UpdatePandora30213";

    /// <summary>
    /// Raised when the local player's hero has stood up after a knockdown. Standing up cancels the hero's movement, so the UI must send the joystick direction
    /// again.
    /// </summary>
    [EventArguments]
    public const string UpdateJoystickMovePos = "UpdateJoystickMovePos";

    /// <summary>Raised when the frame rate is low.</summary>
    [EventArguments]
    public const string BattleFpsLow = "BattleFpsLow";

    // Events that tell the scripts to open or close a view

    /// <summary>Raised when the player opens the description of a boss mechanic.</summary>
    [EventArguments("position in the scene or nil", "text")]
    public const string ShowBattleSysMechTip = "ShowBattleSysMechTip";

    /// <summary>Raised when the player closes the description of a boss mechanic.</summary>
    [EventArguments]
    public const string HideBattleSysMechTip = "HideBattleSysMechTip";

    /// <summary>Raised when the player's hero has died and can be revived.</summary>
    [EventArguments("whether the battle has only one player")]
    public const string ShowRevivePopView = "ShowRevivePopView";

    /// <summary>Raised when the players must choose whether to continue or leave.</summary>
    [EventArguments("an empty string")]
    public const string ShowConfirmNextStepsView = "ShowConfirmNextStepsView";
}

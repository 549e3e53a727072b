using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scripts;

/// <summary>A reference to a running script. The script ends when its last reference is removed. ScriptId is unused.</summary>
/// <param name="Id">The id of the reference. Pass it to <see cref="PandoraControl.ClosePandoraByUid"/> to remove the reference.</param>
/// <param name="ConfigId">The id of the <see cref="BattlePandoraConfig"/> that was started.</param>
public readonly record struct PandoraRunner(int Id, int ConfigId, int ScriptId);

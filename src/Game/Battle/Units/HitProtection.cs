/*
 * Names the protection modes, where None makes a monster skip loading its protection settings, and
 * the phases of hard protection.
 */
namespace Frameward.Game.Battle.Units;

public enum ProtectType
{
    None = 0,
    Pve = 1,
    Pvp = 2,
}

public enum HardProtectPhase
{
    None = 0,
    Enter = 1,
    Protect = 2,
    Exit = 3,
}

public partial class LyingProtectData
{
}

public partial class UpProtectData
{
}

public partial class HardProtectData
{
}

public partial class StandProtectData
{
}

public partial class HpProtectData
{
}

/*
 * Names the mode, version and leap values of an NTP packet; the order of the members gives their
 * numbers, so Client is 3.
 */
namespace Corvel.Ntp;

public enum NtpMode
{
    Reserved,
    SymmetricActive,
    SymmetricPassive,
    Client,
    Server,
    Broadcast,
    NtpControlMessage,
    ReservedForPrivateUse,
}

public enum NtpVersion
{
    Unspecified,
    V1,
    V2,
    V3,
    V4,
}

public enum LeapSecondIndicator
{
    NoWarning,
    PlusOneSecond,
    MinusOneSecond,
    Reserved,
}

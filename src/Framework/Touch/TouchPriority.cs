namespace Corvel.TouchInput;

/// <summary>Which handler gets a finger first: the smaller the number, the earlier.</summary>
public enum TouchPriority
{
    Critical,
    Interface1,
    Interface2,
    Interface3,
    Interface4,
    Interface5,
    Interface6,
    High,
    High2,
    Medium,
    Low,
    Low2,
    Lowest,
}

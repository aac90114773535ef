namespace Corvel.QZB;

/// <summary>Makes something of a photograph of the dish. To look at one takes long, so it is done while a curtain is shut.</summary>
public interface IPhotographed
{
    void Develop();
}

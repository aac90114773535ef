namespace Corvel.Engine;

/// <summary>The next pictures of a film, decoded on other threads. One thread at a time asks for them.</summary>
sealed class FilmPictures
{
    const int Ahead = 2;

    sealed class Place(int size)
    {
        public int Index = -1;
        public readonly byte[] Pixels = new byte[size];
        public Task<bool> Work = Task.FromResult(false);
    }

    readonly FilmClip film;
    readonly Place[] places = new Place[Ahead + 1];

    public FilmPictures(FilmClip film)
    {
        this.film = film;
        for (int i = 0; i < places.Length; i++)
            places[i] = new Place(film.Width * film.Height * 4);
    }

    public long Bytes => (long)places.Length * places[0].Pixels.Length;

    /// <summary>False while its place still decodes another one.</summary>
    bool Begin(int index)
    {
        var place = places[index % places.Length];
        if (place.Index == index)
            return true;
        if (!place.Work.IsCompleted)
            return false;
        place.Index = index;
        place.Work = Task.Run(() => film.ReadPicture(index, place.Pixels));
        return true;
    }

    public void Ask(int index)
    {
        for (int i = index; i <= index + Ahead && i < film.PictureCount; i++)
            Begin(i);
    }

    /// <summary>Waits for it. False when it is damaged.</summary>
    public bool Wait(int index)
    {
        var place = places[index % places.Length];
        while (true)
        {
            bool isMine = Begin(index);
            bool isWhole = false;
            try
            {
                isWhole = place.Work.Result;
            }
            catch (AggregateException) { }
            if (isMine)
                return isWhole;
        }
    }

    public bool Show(int index, Texture into)
    {
        bool isWhole = Wait(index);
        if (isWhole)
        {
            places[index % places.Length].Pixels.CopyTo(into.Pixels, 0);
            into.Apply(false);
        }
        Ask(index + 1);
        return isWhole;
    }

    /// <summary>The newest one that need not be waited for, up to a certain one; -1 for none.</summary>
    public int Newest(int wanted, long shown)
    {
        int newest = -1;
        foreach (var place in places)
            if (place.Index > Math.Max(shown, newest) && place.Index <= wanted && place.Work.IsCompleted)
                newest = place.Index;
        if (newest < 0)
            Ask(wanted);
        return newest;
    }
}

namespace Corvel.Engine;

public sealed partial class FilmPlayer
{
    public FilmSound Sound = FilmSound.Direct;

    /// <summary>Which of the film's sounds is heard, from the next `Prepare` on.</summary>
    public int Track;

    /// <summary>Carries the sound when it goes to a source: volume and mute are then the source's.</summary>
    public SoundSource? Speaker;
    public FilmPicture Output = FilmPicture.EventsOnly;
    public FilmFit Fit = FilmFit.Inside;
    public Camera? Camera;
    public float CameraAlpha = 1;
    public TargetTexture? Target;
    public Renderer? Renderer;
    public string TextureProperty = "_MainTex";

    SoundClip? sound;
    SoundSource? speaker;
    SoundSource? ownSpeaker;
    float volume = 1;
    SceneObject? plate;

    /// <summary>Of the direct output.</summary>
    public float Volume
    {
        get => volume;
        set
        {
            volume = Numbers.Clamp01(value);
            ownSpeaker.Live?.Volume = volume;
        }
    }

    // ---- sound ----

    bool IsSounding => speaker != null && ReferenceEquals(speaker.Clip, sound) && speaker.IsPlaying;

    void PlaySound()
    {
        StopSound();
        if (sound is null || time >= sound.Length)
            return;
        if (Sound == FilmSound.Direct && ownSpeaker == null)
        {
            ownSpeaker = Owner.Add<SoundSource>();
            ownSpeaker.Volume = volume;
        }
        speaker = Sound == FilmSound.Direct ? ownSpeaker : Speaker;
        if (speaker == null)
            return;
        speaker.Stop();
        (speaker.Clip, speaker.Loop, speaker.Pitch, speaker.Time) = (sound, false, speed, (float)time);
        speaker.Play();
        if (IsPaused)
            speaker.Pause();
    }

    void StopSound()
    {
        if (speaker != null && ReferenceEquals(speaker.Clip, sound))
            speaker.Stop();
        speaker = null;
    }

    // ---- picture ----

    /// <summary>What a picture takes of a room, in the room's units.</summary>
    public static Vector2 SizeOf(Vector2 picture, Vector2 room, FilmFit fit)
    {
        float across = room.X / picture.X;
        float up = room.Y / picture.Y;
        return fit switch
        {
            FilmFit.Height => picture * up,
            FilmFit.Width => picture * across,
            FilmFit.Inside => picture * MathF.Min(across, up),
            FilmFit.Outside => picture * MathF.Max(across, up),
            FilmFit.Stretch => room,
            _ => picture,
        };
    }

    void ShowPicture()
    {
        if (Output is FilmPicture.NearPlane or FilmPicture.FarPlane && Camera != null)
        {
            PlacePlate(Camera);
            return;
        }
        RemovePlate();
        if (Output == FilmPicture.Material && Renderer != null && Renderer.OwnMaterial is { } material)
            material.SetTexture(TextureProperty, Picture);
        if (Output != FilmPicture.Texture || Target == null)
            return;
        var room = new Vector2(Target.Width, Target.Height);
        var size = SizeOf(new Vector2(Picture!.Width, Picture.Height), room, Fit);
        Paint.Picture(Target, Picture, new Area((room - size) / 2, size), Color.White);
    }

    /// <summary>Hangs before the camera, in front of everything or behind it.</summary>
    void PlacePlate(Camera camera)
    {
        if (plate == null || !ReferenceEquals(plate!.Parent, camera.Owner))
        {
            RemovePlate();
            plate = new SceneObject("Film", camera.Owner);
            plate.Add<MeshHolder>().Mesh = Mesh.Quad();
            plate.Add<MeshPainter>().SharedMaterial = new Material();
        }
        var material = plate!.Get<MeshPainter>()!.SharedMaterial!;
        (material.MainTexture, material.Color) = (Picture, Color.White.WithAlpha(CameraAlpha));
        if (camera.Mask.Value != 0)
            plate.Layer = System.Numerics.BitOperations.TrailingZeroCount(camera.Mask.Value);
        float half = camera.HalfHeight;
        var size = SizeOf(new Vector2(Picture!.Width, Picture.Height), new Vector2(2 * half * camera.Aspect, 2 * half), Fit);
        plate.Transform.LocalPosition = new Vector3(0, 0, Output == FilmPicture.NearPlane ? camera.Near + 0.01f : camera.Far - 1);
        plate.Transform.LocalScale = new Vector3(size.X, size.Y, 1);
    }

    void RemovePlate()
    {
        Destroy(plate);
        plate = null;
    }
}

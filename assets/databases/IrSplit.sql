-- Brands and models of air conditioners, and what each model can do. An installation may bring its
-- own; the user's brand is always there.
CREATE TABLE ANA_BRAND (
    ID_BRAND TEXT COLLATE NOCASE PRIMARY KEY NOT NULL,
    DESCRI TEXT
);
CREATE TABLE ANA_MODEL (
    ID_MODEL TEXT COLLATE NOCASE PRIMARY KEY NOT NULL,
    ID_BRAND TEXT COLLATE NOCASE NOT NULL,
    DESCRI TEXT,
    PROTECT BOOLEAN NOT NULL DEFAULT 0,
    TEMPORARY BOOLEAN NOT NULL DEFAULT 0
);
CREATE TABLE ModeCapability (
    ID_MODEL TEXT COLLATE NOCASE NOT NULL,
    Id_Mode INTEGER NOT NULL,
    IsEnabled BOOLEAN NOT NULL DEFAULT 1,
    TemperatureSetpoint BOOLEAN NOT NULL DEFAULT 1,
    HalfDegree BOOLEAN NOT NULL DEFAULT 0,
    LowestTemperature INTEGER NOT NULL DEFAULT 16,
    HighestTemperature INTEGER NOT NULL DEFAULT 30,
    FanAutoAvailable BOOLEAN NOT NULL DEFAULT 1,
    FanSlowAvailable BOOLEAN NOT NULL DEFAULT 0,
    FanMediumAvailable BOOLEAN NOT NULL DEFAULT 0,
    FanHighSpeedAvailable BOOLEAN NOT NULL DEFAULT 0,
    FanSilentAvailable BOOLEAN NOT NULL DEFAULT 0,
    SwingAvailable BOOLEAN NOT NULL DEFAULT 0,
    PRIMARY KEY (ID_MODEL, Id_Mode)
);
INSERT INTO ANA_BRAND VALUES ('{54B134A6-C85D-49E2-B106-6B2E4F02C139}', 'CUSTOM');

-- Models that ship with the program.
INSERT INTO ANA_BRAND VALUES
    ('{0B6C2E51-7C0E-4E0B-9D57-3A8C1F6D2E01}', 'Calmira'),
    ('{0B6C2E51-7C0E-4E0B-9D57-3A8C1F6D2E02}', 'Ostrelle'),
    ('{0B6C2E51-7C0E-4E0B-9D57-3A8C1F6D2E03}', 'Velanor');
INSERT INTO ANA_MODEL (ID_MODEL, ID_BRAND, DESCRI, PROTECT) VALUES
    ('{5D1A7F30-42B9-4C6E-8E13-9F0B6A7C4D01}', '{0B6C2E51-7C0E-4E0B-9D57-3A8C1F6D2E01}', 'Brisa 25', 1),
    ('{5D1A7F30-42B9-4C6E-8E13-9F0B6A7C4D02}', '{0B6C2E51-7C0E-4E0B-9D57-3A8C1F6D2E01}', 'Brisa 35 Silent', 1),
    ('{5D1A7F30-42B9-4C6E-8E13-9F0B6A7C4D03}', '{0B6C2E51-7C0E-4E0B-9D57-3A8C1F6D2E02}', 'Wall One', 1),
    ('{5D1A7F30-42B9-4C6E-8E13-9F0B6A7C4D04}', '{0B6C2E51-7C0E-4E0B-9D57-3A8C1F6D2E02}', 'Wall One Cool', 1),
    ('{5D1A7F30-42B9-4C6E-8E13-9F0B6A7C4D05}', '{0B6C2E51-7C0E-4E0B-9D57-3A8C1F6D2E03}', 'Linea S', 1),
    ('{5D1A7F30-42B9-4C6E-8E13-9F0B6A7C4D06}', '{0B6C2E51-7C0E-4E0B-9D57-3A8C1F6D2E03}', 'Linea L', 1);

-- Heating, cooling, fan, dry, automatic: every model has all five, enabled or not. Without a
-- temperature of its own a mode keeps the limits for the display.
WITH model (name, heats, half, lowest, highest, silent, swing) AS (VALUES
    ('Brisa 25', 1, 0, 16, 30, 0, 1),
    ('Brisa 35 Silent', 1, 1, 16, 30, 1, 1),
    ('Wall One', 1, 0, 18, 30, 0, 0),
    ('Wall One Cool', 0, 0, 18, 30, 0, 0),
    ('Linea S', 1, 1, 17, 31, 1, 1),
    ('Linea L', 1, 0, 17, 31, 0, 1)
), mode (id, hasTemperature) AS (VALUES (0, 1), (1, 1), (5, 0), (6, 0), (7, 0))
INSERT INTO ModeCapability (ID_MODEL, Id_Mode, IsEnabled, TemperatureSetpoint, HalfDegree,
    LowestTemperature, HighestTemperature, FanAutoAvailable, FanSlowAvailable, FanMediumAvailable,
    FanHighSpeedAvailable, FanSilentAvailable, SwingAvailable)
SELECT ID_MODEL, mode.id, heats OR mode.id NOT IN (0, 7), hasTemperature, half,
    lowest, highest, 1, 1, 1, 1, silent, swing
FROM ANA_MODEL JOIN model ON name = DESCRI CROSS JOIN mode;
